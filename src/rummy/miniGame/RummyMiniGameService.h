#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/miniGame/RummyMiniGameController.h"

namespace rummy {

// Gives the mini game its places in the lobby and among the offers, and creates its controller.
class RummyMiniGameService final : public FeatureService, public SingleInstance<RummyMiniGameService> {
    COMPONENT(RummyMiniGameService)

public:
    int MinLevel() const override;

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    std::unique_ptr<RummyMiniGameController> m_controller;
};

class LobbyFooterMinigameButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterMinigameButton)

public:
    int GetMinLevel() const override { return RummyMiniGameService::Instance()->MinLevel(); }
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "minigame"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override {}
    void SetButtonImage() override;
};

}
