#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/bingo/RummyBingoController.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

// Brings bingo into the lobby, and opens it for players who have reached its level.
class BingoService final : public FeatureService, public SingleInstance<BingoService> {
    COMPONENT(BingoService)

public:
    Ref<RummyBingoController> Controller() const { return m_controller.get(); } // null below the level
    bool IsActive() const { return m_controller && m_controller->IsActive(); }
    void OpenPopup();

    int MinLevel() const override;

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    std::unique_ptr<RummyBingoController> m_controller;
};

class LobbyFooterBingoButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterBingoButton)

public:
    int GetMinLevel() const override { return BingoService::Instance()->MinLevel(); }
    bool IsFeatureActive() const override { return BingoService::Instance()->IsActive(); }

private:
    std::string SettingsPrefix() const override { return "bingo"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override {}
};

}
