#pragma once

#include "cardGames/quests/IGameQuestPanelView.h"

namespace cardGames {

namespace quests {
class ProgressView;
}
class QuestBoostTooltipsView;

// The quest's panel beside the table: the stage, how far the player is in it, and the factor of the momentum.
// The stage's number and its percentage take turns in one place. The panel counts the points of a match by
// itself, because the server books them at the end.
class GameQuestBoostPanelView final : public Component, public IGameQuestPanelView {
    COMPONENT(GameQuestBoostPanelView)

public:
    // --- MetaPanel
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void OnResults() override;
    void HideUnclaimedNotification() override;
    void UpdateModel() override;

    // --- IGameQuestPanelView
    void InitPanel(const std::shared_ptr<Quest>& quest, bool newgame) override;
    void HideQuestView() override { Object()->SetActive(false); }
    void AddQuestBoost(const QuestBoostAward& award, const QuestBoostAward& totalAward) override;
    void SetQuestBoost(const QuestBoostAward& totalAward, bool endgame) override;
    void SetEndGame(bool value) override { m_endGame = value; }
    void EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                            const EndGameQuestData& endGameQuestData) override;

    void OnPanelClick();
    void ShowUnclaimedNotification();

protected:
    void OnCreated() override;

private:
    struct Place {
        int stage = 1;
        float progress = 0; // above 1 after the last stage
    };
    void OnQuestsChanged();
    Place PlaceOf(int64_t points) const;
    void MoveTo(int64_t points);
    void ShowPlace(const Place& place);
    void ShowStage(int stage);
    void ShowPercent(float progress);
    void ShowMomentum(const Momentum& momentum);
    void Animate(const Place& from, const Place& to);
    Routine AnimateTo(Place from, Place to);
    Routine Flip(Ref<ui::LabelBase> from, Ref<ui::LabelBase> to);
    Routine FillTo(float progress);
    Routine PulseIcon(int times);

    std::shared_ptr<Quest> m_questData;
    int64_t m_startPoints = 0; // at the beginning of the match
    int64_t m_curPoints = 0;
    bool m_endGame = false;
    Routine m_animation;
    Routine m_pulse;

    Ref<quests::ProgressView> m_stageProgressView;
    Ref<ui::LabelBase> m_stageNumber;
    Ref<ui::LabelBase> m_stagePercent;
    Ref<SceneObject> m_momentumMiniIndication;
    Ref<ui::LabelBase> m_momentumMiniFactor;
    Ref<ui::Image> m_questIcon;
    Ref<SceneObject> m_unclaimedCounter;
    Ref<ui::LabelBase> m_unclaimedCounterText;
    Ref<QuestBoostTooltipsView> m_tooltipView;
};

}
