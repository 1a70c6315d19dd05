#pragma once

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// The daily mission's button on the lobby's shelf. It counts the prizes that wait to be collected.
class LobbyFooterDailyMissionsButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterDailyMissionsButton)

public:
    int GetMinLevel() const override;
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "daily_mission"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override { return -1; }
    void InitializeNotifications() override;
    void SetProgressBar() override;
};

}
