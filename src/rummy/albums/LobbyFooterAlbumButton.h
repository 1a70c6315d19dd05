/*
 * Declares a footer button that fills in the base button's hooks for the album; apart from the
 * level and activity checks its overrides are private, meant for the base class to call.
 */
#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The album on the lobby's shelf.
class LobbyFooterAlbumButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterAlbumButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "album"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override;
    void SetButtonImage() override;
    void SetToOpen() override;
};

}
