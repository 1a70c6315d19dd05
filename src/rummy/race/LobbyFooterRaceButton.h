#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The race's button in the lobby. A label says what there is to do, and a flag has the player's place.
class LobbyFooterRaceButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterRaceButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;
    void UpdateButton() override;

protected:
    std::string SettingsPrefix() const override { return "race"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override {}
    void SetToOpen() override;
    void HandlePlanEnded() override; // the countdown has ended, and the server knows what follows
};

}
