#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The button of the challenges on the lobby's shelf. It runs the action of their banner.
class LobbyFooterChallengeButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterChallengeButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "challenge"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override { return -1; }
    void InitializeNotifications() override {}
    void SetProgressBar() override {}
};

}
