#include "cardGames/quests/GameQuestPanelView.h"

#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestBoostSummary.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/quests/QuestsController.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(GameQuestPanelView, m_animator, m_miniPanelMomentumFactor, m_questPrize,
                   m_momentumProgressBarView, m_factorText, m_maxMomentumTitle, m_stageNumber, m_questName,
                   m_progressIndicationGroup, m_progress_text, m_progressBar_image, m_collectButton,
                   m_stageCoinsText, m_questBoostHolder, ButtonPanelClicked, ButtonCollecClicked, OpenDone,
                   CloseDone)
REGISTER_COMPONENT(GameQuestMiniView, m_multi, m_prize, m_tweenRotate, IntroAnimDone)

namespace {

constexpr double FADE_TIME = 0.5; // of a panel that has been reset
constexpr double SHOW_PANEL_TIME = 5;
constexpr double PROGRESS_BAR_GROW_TIME_MAX = 4;
constexpr double MOMENTUM_BAR_GROW_TIME_MAX = 0.25;
constexpr double PUNCH_TEXT_ANIM_TIME = 0.5;
constexpr double PRIZE_TIME = 1;
constexpr double longestClip = 3;

std::string FactorText(double factor)
{
    return Format("{0:0.##}X", factor);
}

}

bool GameQuestPanelView::IsLive() const
{
    return QuestsController::Instance()->IsQuestActiveOnTable();
}

// --- a round

void GameQuestPanelView::OnRound(bool)
{
    InitPanel(QuestsController::Instance()->ActiveQuest(), QuestsController::Instance()->IsNewMatch());
}

void GameQuestPanelView::InitPanel(const std::shared_ptr<Quest>& quest, bool newgame)
{
    if (newgame)
        m_questBoostCount = 0;
    ResetToStart();
    m_quest = quest;
    if (!quest)
        return;
    m_startQuestStage = *quest->m_currentStageData;
    m_startQuestStage.m_imsGoodsList = quest->m_stages.at(size_t(quest->m_currStageIndex))->m_imsGoodsList;
    m_stageNumber->SetText(Format("Stage {0}", m_startQuestStage.m_currentStageNum));
    m_questName->SetText(quest->m_questName);
    m_questPrize->InitGoodsListView(*quest->m_stages.back()->m_imsGoodsList, GoodsListView::Options());
    ShowMomentum(*quest->m_currentMomentumData);
    m_startMomentumData = quest->m_currentMomentumData;
    m_sequence = PlayRound();
}

void GameQuestPanelView::ResetToStart()
{
    m_sequence.Stop();
    m_isEndScreen = m_panelOpened = false;
    Object()->SetActive(true);
    m_questBoostHolder->Object()->SetActive(false);
    m_collectButton->Object()->SetActive(false);
    m_stageCoinsText->SetText("");
    m_maxMomentumTitle->SetActive(false);
    m_animator->SetTrigger("Reset");
}

void GameQuestPanelView::ShowMomentum(const Momentum& momentum)
{
    m_miniPanelMomentumFactor->SetText(FactorText(momentum.PresentFactor()));
    m_factorText->SetText(FactorText(momentum.PresentFactor()));
}

Routine GameQuestPanelView::PlayRound()
{
    co_await Seconds(FADE_TIME);
    co_await PlayInGameIntro();
    ShowMarker(float(m_startQuestStage.StageProgressPercent()) / 100);
    co_await Seconds(SHOW_PANEL_TIME);
    co_await InGamePanelToMini();
}

Routine GameQuestPanelView::PlayInGameIntro()
{
    QuestSounds::QuestSpin(false);
    co_await PlayClip("Open");
    co_await IncreaseMomentumProgress();
    m_panelOpened = true;
    m_questBoostHolder->Object()->SetActive(m_questBoostCount > 0);
    if (m_questBoostCount > 0)
        m_questBoostHolder->ChangeCount(m_questBoostCount);
}

Routine GameQuestPanelView::InGamePanelToMini()
{
    m_questBoostHolder->Object()->SetActive(false);
    QuestSounds::QuestSpin(true);
    m_animator->SetTrigger("SideB");
    co_await PlayClip("Close");
    m_panelOpened = false;
}

Routine GameQuestPanelView::PlayClip(std::string trigger)
{
    m_isClipDone = false;
    m_animator->SetTrigger(trigger);
    const auto isDone = [this] { return m_isClipDone; };
    co_await Until(isDone, longestClip);
}

Routine GameQuestPanelView::IncreaseMomentumProgress()
{
    const auto isFilled = std::make_shared<bool>(); // the bar goes on if this routine is stopped
    const bool isMaximum = m_startMomentumData->m_nextMomentumStageFactor < 0;
    const auto target = isMaximum ? 100 : m_startMomentumData->m_currentMomentumQuestPoints;
    const auto total = isMaximum ? 100 : m_startMomentumData->m_targetMomentumQuestPoints;
    m_momentumProgressBarView->IncreaseProgress(0, target, total, isMaximum ? 1 : MOMENTUM_BAR_GROW_TIME_MAX,
                                                [isFilled] { *isFilled = true; });
    const auto isDone = [isFilled] { return *isFilled; };
    co_await Until(isDone, longestClip);
    m_maxMomentumTitle->SetActive(isMaximum);
}

Routine GameQuestPanelView::IncreaseProgress(QuestStage stage, int64_t start, double fullTime)
{
    const int64_t length = stage.m_targetQuestPoints - stage.m_startQuestPoints;
    const auto share = [&](int64_t points) {
        return length > 0 ? std::clamp(float(points - stage.m_startQuestPoints) / float(length), 0.0F, 1.0F)
                          : 1;
    };
    const float from = share(start);
    const float to = share(stage.m_currentQuestPoints);
    const double time = double(to - from) * fullTime;
    if (time > 0)
        QuestSounds::QuestBarSlider(to >= 1);
    for (const double begin = Clock::Now(); time > 0 && Clock::Now() < begin + time;) {
        ShowMarker(from + (to - from) * float((Clock::Now() - begin) / time));
        co_await NextFrame();
    }
    ShowMarker(to);
}

void GameQuestPanelView::ShowMarker(float fill)
{
    const float width = m_progressBar_image->Object()->Width();
    m_progressBar_image->SetFill(fill);
    m_progressIndicationGroup->SetAnchoredPosition({(fill - 0.5F) * width, 0});
    m_progress_text->SetText(Format("{0}%", int(fill * 100 + 0.001F)));
}

// --- awards

void GameQuestPanelView::AddQuestBoost(const QuestBoostAward& award)
{
    m_questBoostCount += award.bagsCount * int(award.momentum);
    m_questBoostHolder->Object()->SetActive(true);
    m_questBoostHolder->ChangeCount(m_questBoostCount);
}

void GameQuestPanelView::SetQuestBoost(const QuestBoostAward& totalAward, bool endgame)
{
    m_questBoostCount = totalAward.bagsCount * int(totalAward.momentum);
    m_questBoostHolder->Object()->SetActive(!endgame && m_questBoostCount > 0);
    m_questBoostHolder->ChangeCount(m_questBoostCount);
}

// --- the results

void GameQuestPanelView::EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                                            const EndGameQuestData& endGameQuestData, bool)
{
    ResetToStart();
    m_quest = quest;
    m_startMomentumData = endGameQuestData.m_momentum;
    ShowMomentum(*m_startMomentumData);
    m_sequence = PlayEndGame(endGameQuestData);
}

Routine GameQuestPanelView::PlayEndGame(EndGameQuestData end)
{
    m_isEndScreen = true;
    co_await Seconds(FADE_TIME);
    co_await PlayInGameIntro();
    const bool isPassed = end.m_stageData.m_currStageNumber > m_startQuestStage.m_currentStageNum;
    const bool isComplete = end.m_state == QuestState::Complete;
    const int64_t start = m_startQuestStage.m_currentQuestPoints;
    m_startQuestStage.m_currentQuestPoints =
        isPassed || isComplete ? m_startQuestStage.m_targetQuestPoints : end.m_stageData.m_currQuestPosint;
    co_await IncreaseProgress(m_startQuestStage, start, PROGRESS_BAR_GROW_TIME_MAX);
    if (isPassed || isComplete) {
        m_stageNumber->SetText("Complete");
        co_await motion::Scale(m_stageNumber, 1, PUNCH_TEXT_ANIM_TIME).From(1.05);
        if (m_quest->m_questVersion != QuestVersion::Boost)
            co_await ClaimCoinsPrize(m_startQuestStage.m_imsGoodsList, isComplete);
    }
    if (isPassed && !isComplete) {
        m_stageNumber->SetText(Format("Stage {0}", end.m_stageData.m_currStageNumber));
        const QuestStage& next = *m_quest->m_currentStageData;
        co_await IncreaseProgress(next, next.m_startQuestPoints, PROGRESS_BAR_GROW_TIME_MAX);
    }
    m_collectButton->Object()->SetActive(isComplete);
    m_collectButton->SetInteractable(true);
    OnIntroAnimDone.Raise(!isComplete);
}

// The controller has credited the coins already, and the server pays those of the last stage with a claim.
Routine GameQuestPanelView::ClaimCoinsPrize(GoodsPointer goods, bool isLastStage)
{
    if (!goods || goods->IsEmpty()) {
        LogError("No goods in goodslist for quest");
        co_return;
    }
    if (isLastStage || goods->CoinsValue() <= 0)
        co_return;
    m_stageCoinsText->SetText("<sprite=coin>" + FormatUtils::FormatBalance(goods->CoinsValue()));
    co_await Seconds(PRIZE_TIME);
    m_stageCoinsText->SetText("");
}

// --- clicks

void GameQuestPanelView::ButtonPanelClicked()
{
    if (m_isEndScreen)
        QuestsController::Instance()->OpenQuestPopup();
    else if (m_quest)
        m_sequence = m_panelOpened ? InGamePanelToMini() : PlayInGameIntro();
}

void GameQuestPanelView::CloseIfOpen()
{
    if (m_panelOpened)
        m_sequence = InGamePanelToMini();
}

void GameQuestPanelView::ButtonCollecClicked()
{
    QuestSounds::CollectGlitter();
    QuestsController::Instance()->ShowQuestAwardPopup(PopupManager::AddMode::ShowAndRemove);
    m_collectButton->Object()->SetActive(false);
}

// --- the badge

void GameQuestMiniView::SetData(const std::string& multi, const IMSGoodsList& goods, float outAngle)
{
    PanelOutAngle = outAngle;
    m_multi->SetText(multi);
    m_prize->InitGoodsListView(goods, GoodsListView::Options());
}

void GameQuestMiniView::ResetToIntro()
{
    m_tweenRotate->SetLocalRotation({});
}

void GameQuestMiniView::PlayOutroAnimation(int momentumStage)
{
    m_multi->SetText(std::to_string(momentumStage));
    Object()->SetActive(true);
    motion::Rotate(m_tweenRotate, Vector3{0, 0, 0}, 0.15).Ease(motion::Ease::Linear);
}

}
