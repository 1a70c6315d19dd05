#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/monopoly/RummyMonopolyController.h"

namespace rummy {

// Gives the board game its places in the lobby and among the offers, and creates its controller.
class RummyMonopolyService final : public FeatureService, public SingleInstance<RummyMonopolyService> {
    COMPONENT(RummyMonopolyService)

public:
    int MinLevel() const override;

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    std::unique_ptr<RummyMonopolyController> m_controller;
};

class LobbyFooterMonopolyButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyFooterMonopolyButton)

public:
    int GetMinLevel() const override { return RummyMonopolyService::Instance()->MinLevel(); }
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "monopoly"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override {}
};

}
