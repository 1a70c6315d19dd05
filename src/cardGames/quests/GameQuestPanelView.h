#pragma once

#include "cardGames/quests/IGameQuestPanelView.h"

namespace common {
class GoodsListView;
}
namespace engine::motion {
class Animator;
}

namespace cardGames {

namespace quests {
class ProgressView;
}
class QuestBoostSummary;

// The panel of a quest of the original kind beside the table. It folds out to the side for a moment when a
// match begins, and at a click. After a match it plays the progress of the stage.
class GameQuestPanelView final : public Component, public IGameQuestPanelView {
    COMPONENT(GameQuestPanelView)

public:
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void OnResults() override { ResetToStart(); }
    void InitPanel(const std::shared_ptr<Quest>& quest, bool newgame) override;
    void HideQuestView() override { Object()->SetActive(false); }
    void AddQuestBoost(const QuestBoostAward& award, const QuestBoostAward& totalAward) override;
    void SetQuestBoost(const QuestBoostAward& totalAward, bool endgame) override;
    void SetEndGame(bool) override {}
    void EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                            const EndGameQuestData& endGameQuestData) override;

    void OnPanelClick();
    void OnCollect();
    void CloseIfOpen();
    // The clip calls these when the panel has unfolded and folded.
    void OpenDone() { m_isClipDone = true; }
    void CloseDone() { m_isClipDone = true; }

protected:
    void OnCreated() override;

private:
    enum class Fold { Folded, Unfolding, Unfolded, Folding };

    void ResetToStart();
    Routine OpenInItsTurn();
    Routine OpenForAWhile();
    Routine PlayEndGame(EndGameQuestData end);
    Routine PlayInGameIntro();
    Routine InGamePanelToMini();
    Routine PlayClip(std::string trigger);
    Routine IncreaseMomentumProgress();
    Routine IncreaseProgress(QuestStage stage, int64_t start, double fullTime);
    void ShowMomentum(const Momentum& momentum);
    void ShowFactor(double factor);
    void ShowStage(const std::string& text);
    void ShowPrize(const IMSGoodsList& goods);
    void ShowMarker(float fill);

    std::shared_ptr<Quest> m_quest;
    QuestStage m_startQuestStage;
    std::shared_ptr<Momentum> m_startMomentumData;
    int m_questBoostCount = 0;
    bool m_isEndScreen = false;
    Fold m_fold = Fold::Folded;
    bool m_isClipDone = false;
    Routine m_sequence;
    Routine m_countdown;

    Ref<motion::Animator> m_animator;
    Ref<ui::LabelBase> m_miniPanelMomentumFactor;
    Ref<GoodsListView> m_questPrize; // of the stage that the player is in
    Ref<ui::LabelBase> m_miniStage;
    Ref<ui::Image> m_miniProgress;
    Ref<quests::ProgressView> m_momentumProgressBarView;
    Ref<ui::LabelBase> m_factorText;
    Ref<ui::LabelBase> m_momentumTimer;
    Ref<SceneObject> m_maxMomentumTitle;
    Ref<ui::LabelBase> m_stageNumber;
    Ref<ui::LabelBase> m_questName;
    Ref<SceneObject> m_progressIndicationGroup;
    Ref<ui::LabelBase> m_progressText;
    Ref<ui::Image> m_progressBarImage;
    Ref<ui::Button> m_collectButton;
    Ref<QuestBoostSummary> m_questBoostHolder;
};

// A small badge with the factor of the momentum and the prize of a quest.
class GameQuestMiniView final : public Component {
    COMPONENT(GameQuestMiniView)

public:
    void SetData(const std::string& multi, const IMSGoodsList& goods, float outAngle);
    void ResetToIntro();
    void IntroAnimDone() { Object()->SetActive(false); }
    void PlayOutroAnimation(int momentumStage);
    float panelOutAngle = 0;

private:
    Ref<ui::LabelBase> m_multi;
    Ref<GoodsListView> m_prize;
    Ref<SceneObject> m_tweenRotate;
};

}
