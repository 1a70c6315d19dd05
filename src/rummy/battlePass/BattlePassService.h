#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "cardGames/table/TableBannerView.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

namespace rummy {

class PanelTooltip;

// Gives the battle pass its places in the lobby, at the table and among the offers, and creates its
// controller.
class BattlePassService final : public FeatureService, public SingleInstance<BattlePassService> {
    COMPONENT(BattlePassService)

public:
    int MinLevel() const override;
    static void OpenBattlePass(); // the player has pressed one of its buttons

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    std::unique_ptr<RummyBattlePassController> m_controller;
};

// The button in the lobby's left panel.
class LobbyBattlePassButton final : public LobbyFooterBaseButton {
    COMPONENT(LobbyBattlePassButton)

public:
    int GetMinLevel() const override { return BattlePassService::Instance()->MinLevel(); }
    bool IsFeatureActive() const override;

private:
    std::string SettingsPrefix() const override { return "battlepass"; }
    void ListenForActivation() override;
    void SetListeners() override;
    void OnClick() override;
    int64_t GetRemainingSeconds() const override;
    void InitializeNotifications() override;
    void SetProgressBar() override;
};

// The crowns that the daily missions bring, on their notice board.
class DailyMissionPassProgress final : public Component {
    COMPONENT(DailyMissionPassProgress)

public:
    void OnBattlePassButtonClicked();

protected:
    void OnCreated() override;

private:
    void RefreshView();

    Ref<SceneObject> m_content;
    Ref<ui::Image> m_progressFill;
    Ref<ui::LabelBase> m_progressText;
    Ref<SceneObject> m_stageContainer;
    Ref<ui::LabelBase> m_stageText;
    Ref<SceneObject> m_coinImage;
};

// The panel beside the game and its results. During the game it explains itself.
class BattlePassEndGameView final : public Component, public MetaPanel {
    COMPONENT(BattlePassEndGameView)

public:
    bool IsLive() const override;
    void OnRound(bool) override { UpdateView(); }
    void UpdateModel() override;
    void OnClick();

protected:
    void OnCreated() override;

private:
    void UpdateView();

    Ref<ui::Image> m_progressFill;
    Ref<ui::LabelBase> m_stageText;
    Ref<SceneObject> m_stageContainer;
    Ref<SceneObject> m_coinImage;
    Ref<SceneObject> m_unclaimedCounterContainer;
    Ref<ui::LabelBase> m_unclaimedCounterText;
    Ref<PanelTooltip> m_tooltip;
};

}
