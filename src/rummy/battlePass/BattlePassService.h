#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "cardGames/table/TableBannerView.h"
#include "rummy/battlePass/RummyBattlePassController.h"

namespace rummy {

class PanelTooltip;

// Gives the battle pass its places in the lobby, at the table and among the offers, and creates its
// controller.
class BattlePassService final : public FeatureService, public SingleInstance<BattlePassService> {
    COMPONENT(BattlePassService)

public:
    static void OpenBattlePass(); // the player has pressed one of its buttons

    bool IsRunning() const override { return m_controller && m_controller->IsActive(); }
    void OpenScreen() override { OpenBattlePass(); }
    int64_t RemainingSeconds() const override;
    int Badge() const override;
    Progress ButtonProgress() const override;

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override { m_controller.reset(); }

private:
    std::unique_ptr<RummyBattlePassController> m_controller;
};

// The crowns that the daily missions bring, on their notice board.
class DailyMissionPassProgress final : public Component {
    COMPONENT(DailyMissionPassProgress)

public:
    void OnBattlePassClick();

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
