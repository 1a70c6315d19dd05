/*
 * Plays the quest panel's sequences at the table: in a round it unfolds for a while and folds
 * again, and at the end of a match it stays folded and fills the progress. InitPanel notes the
 * stage and momentum at the start, and PlayEndGame measures the result against that stage. One
 * routine at a time is kept in m_sequence, and ResetToStart stops it before new data is shown.
 * m_fold tells the clicks which moves are possible.
 */
#include "cardGames/quests/GameQuestPanelView.h"

#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestBoostSummary.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/quests/QuestsController.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "engine/motion/Animator.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(GameQuestPanelView, m_animator, m_miniPanelMomentumFactor, m_questPrize, m_miniStage,
                   m_miniProgress, m_momentumProgressBarView, m_factorText, m_momentumTimer,
                   m_maxMomentumTitle, m_stageNumber, m_questName, m_progressIndicationGroup, m_progressText,
                   m_progressBarImage, m_collectButton, m_questBoostHolder, OnPanelClick, OnCollect, OpenDone,
                   CloseDone)
REGISTER_COMPONENT(GameQuestMiniView, m_multi, m_prize, m_tweenRotate, IntroAnimDone)

namespace {

constexpr double fadeTime = 0.5; // of a panel that has been reset
constexpr double showPanelTime = 5;
constexpr double progressBarGrowTimeMax = 4;
constexpr double momentumBarGrowTimeMax = 0.25;
constexpr double punchTextAnimTime = 0.5;
// The longest wait for a clip or the momentum bar, so that a missing signal can't hold a sequence
// up forever.
constexpr double longestClip = 3;

std::string FactorText(double factor)
{
    return wording::Times(factor);
}

}

bool GameQuestPanelView::IsLive() const
{
    return QuestsController::Instance()->IsQuestActiveOnTable();
}

void GameQuestPanelView::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &GameQuestPanelView::CloseIfOpen);
}

// --- a round

void GameQuestPanelView::OnRound(bool isFromLoseFocus)
{
    InitPanel(QuestsController::Instance()->ActiveQuest(), QuestsController::Instance()->IsNewMatch());
    // After a return from lost focus the panel is refreshed but doesn't open by itself.
    if (m_quest && !isFromLoseFocus)
        m_sequence = OpenInItsTurn();
}

void GameQuestPanelView::InitPanel(const std::shared_ptr<Quest>& quest, bool newgame)
{
    // Only a new match clears the count; in later rounds PlayInGameIntro shows what has been
    // gathered so far.
    if (newgame)
        m_questBoostCount = 0;
    // Comes before the test for a quest, so that a round without one also stops the old sequence
    // and folds the panel.
    ResetToStart();
    m_quest = quest;
    if (!quest)
        return;
    // A copy of the stage as it is now. PlayEndGame later changes its points without touching the
    // quest, and compares its number with the server's.
    m_startQuestStage = *quest->currentStageData;
    // Stages count from 1 and the list from 0. With 3 stages, a number of 4 is held at 3 and reads
    // index 2. The quest needs at least one stage.
    const int stage = std::clamp(m_startQuestStage.currentStageNum, 1, int(quest->stages.size()));
    m_startQuestStage.imsGoodsList = quest->stages[size_t(stage - 1)]->imsGoodsList;
    ShowStage(Format("Stage {0}", stage));
    ShowMarker(float(m_startQuestStage.StageProgressPercent()) / 100);
    m_questName->SetText(quest->questName);
    ShowPrize(*m_startQuestStage.imsGoodsList);
    ShowMomentum(*quest->currentMomentumData);
    m_startMomentumData = quest->currentMomentumData;
}

void GameQuestPanelView::ResetToStart()
{
    // Stopped first, or its next step could change m_fold and the panel after they have been
    // reset.
    m_sequence.Stop();
    m_isEndScreen = false;
    m_fold = Fold::Folded;
    Object()->SetActive(true);
    m_questBoostHolder->Object()->SetActive(false);
    m_collectButton->Object()->SetActive(false);
    m_maxMomentumTitle->SetActive(false);
    m_animator->SetTrigger("Reset");
}

void GameQuestPanelView::ShowMomentum(const Momentum& momentum)
{
    ShowFactor(momentum.PresentFactor());
    // When the time is up, the factor and the bar fall back on the spot, without waiting for new
    // quest data.
    m_countdown = DateUtils::CountDownTo(*this, momentum.endDate, m_momentumTimer, "Back to ×1 in ", [this] {
        m_momentumTimer->SetText("");
        m_momentumProgressBarView->ResetProgressBar();
        ShowFactor(1);
    });
}

void GameQuestPanelView::ShowFactor(double factor)
{
    m_miniPanelMomentumFactor->SetText(FactorText(factor));
    m_factorText->SetText(FactorText(factor));
}

void GameQuestPanelView::ShowStage(const std::string& text)
{
    m_stageNumber->SetText(text);
    m_miniStage->SetText(text);
}

void GameQuestPanelView::ShowPrize(const IMSGoodsList& goods)
{
    // The coins take one cell of their own: two goods and coins make 3 columns, five goods stay at
    // 3, and an empty list still gets 1.
    const int cells = goods.CountOfGoods() + (goods.CoinsValue() > 0 ? 1 : 0);
    m_questPrize->InitGoodsListView(goods, {.columns = std::clamp(cells, 1, 3), // as wide as possible
                                            .tooltip = true,
                                            .priority = GoodsListType::CoinsGood,
                                            .visualizeCoins = true});
}

// In the first round, another panel may have something to say too.
Routine GameQuestPanelView::OpenInItsTurn()
{
    // Lets the reset panel finish its fade, then waits until no other panel holds `speaking`.
    co_await Seconds(fadeTime);
    co_await Until([] { return TableBannerView::Instance()->speaking.expired(); });
    co_await OpenForAWhile();
}

Routine GameQuestPanelView::OpenForAWhile()
{
    co_await PlayInGameIntro();
    co_await Seconds(showPanelTime);
    co_await InGamePanelToMini();
}

Routine GameQuestPanelView::PlayInGameIntro()
{
    // Set before the first wait: from here on OnPanelClick ignores clicks, while CloseIfOpen can
    // already fold the panel again.
    m_fold = Fold::Unfolding;
    QuestSounds::questSpin(false);
    co_await PlayClip("Open");
    co_await IncreaseMomentumProgress();
    m_fold = Fold::Unfolded;
    // The holder appears only once the panel is open, and InGamePanelToMini hides it before the
    // closing clip.
    m_questBoostHolder->Object()->SetActive(m_questBoostCount > 0);
    if (m_questBoostCount > 0)
        m_questBoostHolder->ChangeCount(m_questBoostCount);
}

Routine GameQuestPanelView::InGamePanelToMini()
{
    m_fold = Fold::Folding;
    m_questBoostHolder->Object()->SetActive(false);
    QuestSounds::questSpin(true);
    m_animator->SetTrigger("SideB");
    co_await PlayClip("Close");
    m_fold = Fold::Folded;
}

Routine GameQuestPanelView::PlayClip(std::string trigger)
{
    // Cleared before the trigger; the flag left by the clip before would end the wait at once.
    m_isClipDone = false;
    m_animator->SetTrigger(trigger);
    const auto isDone = [this] { return m_isClipDone; };
    co_await Until(isDone, longestClip);
}

Routine GameQuestPanelView::IncreaseMomentumProgress()
{
    const auto isFilled = std::make_shared<bool>(); // the bar goes on if this routine is stopped
    const bool isMaximum = m_startMomentumData->IsMaximum();
    // At the maximum there is no further target, so the bar is filled as 100 of 100, and more
    // slowly.
    const auto target = isMaximum ? 100 : m_startMomentumData->currentMomentumQuestPoints;
    const auto total = isMaximum ? 100 : m_startMomentumData->targetMomentumQuestPoints;
    m_momentumProgressBarView->IncreaseProgress(0, target, total, isMaximum ? 1 : momentumBarGrowTimeMax,
                                                [isFilled] { *isFilled = true; });
    const auto isDone = [isFilled] { return *isFilled; };
    co_await Until(isDone, longestClip);
    m_maxMomentumTitle->SetActive(isMaximum);
}

// Moves the marker from `start` to the stage's current points, in a time that depends on the
// distance. In a stage from 100 to 300, going from 150 to 250 is 0.25 to 0.75, which takes half of
// fullTime. A stage without length counts as full.
Routine GameQuestPanelView::IncreaseProgress(QuestStage stage, int64_t start, double fullTime)
{
    const int64_t length = stage.targetQuestPoints - stage.startQuestPoints;
    const auto share = [&](int64_t points) {
        return length > 0 ? std::clamp(float(points - stage.startQuestPoints) / float(length), 0.0F, 1.0F)
                          : 1;
    };
    const float from = share(start);
    const float to = share(stage.currentQuestPoints);
    // Zero or negative if the points haven't grown; then there is no sound and no loop, and the
    // marker jumps to its place.
    const double time = double(to - from) * fullTime;
    if (time > 0)
        QuestSounds::questBarSlider(to >= 1);
    for (const double begin = Clock::Now(); time > 0 && Clock::Now() < begin + time;) {
        ShowMarker(from + (to - from) * float((Clock::Now() - begin) / time));
        co_await NextFrame();
    }
    // The last frame of the loop falls short of the end, so the exact value is set here.
    ShowMarker(to);
}

void GameQuestPanelView::ShowMarker(float fill)
{
    const float width = m_progressBarImage->Object()->Width();
    m_progressBarImage->SetFill(fill);
    m_miniProgress->SetFill(fill);
    // The position is measured from the middle of the bar: on a width of 200, a fill of 0.25 gives
    // -50 and 0.5 gives 0.
    m_progressIndicationGroup->SetAnchoredPosition({(fill - 0.5F) * width, 0});
    m_progressText->SetText(wording::Share(fill));
}

// --- awards

void GameQuestPanelView::AddQuestBoost(const QuestBoostAward&, const QuestBoostAward& totalAward)
{
    SetQuestBoost(totalAward, m_isEndScreen);
}

void GameQuestPanelView::SetQuestBoost(const QuestBoostAward& totalAward, bool endgame)
{
    // The momentum is cut to a whole number before the multiplication: 3 bags at 2.5 give 6.
    m_questBoostCount = totalAward.bagsCount * int(totalAward.momentum);
    m_questBoostHolder->Object()->SetActive(!endgame && m_questBoostCount > 0);
    m_questBoostHolder->ChangeCount(m_questBoostCount);
}

// --- the results

void GameQuestPanelView::EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                                            const EndGameQuestData& endGameQuestData)
{
    // Stops the round's sequence but keeps m_startQuestStage, which PlayEndGame needs to see how
    // far the match has come.
    ResetToStart();
    m_quest = quest;
    m_startMomentumData = endGameQuestData.momentum;
    ShowMomentum(*m_startMomentumData);
    m_sequence = PlayEndGame(endGameQuestData);
}

// The panel stays folded, because it would cover the result. A popup shows the prizes of the stages that the
// match has completed, and the last one of the quest waits until it is collected.
Routine GameQuestPanelView::PlayEndGame(EndGameQuestData end)
{
    m_isEndScreen = true;
    co_await Seconds(fadeTime);
    const bool isPassed = end.stageData.currStageNumber > m_startQuestStage.currentStageNum;
    const bool isComplete = end.state == QuestState::Complete;
    // Kept before the next statement overwrites the points, as the bar has to start from here.
    const int64_t start = m_startQuestStage.currentQuestPoints;
    // A passed or completed stage fills to its own target, because the server's points may already
    // belong to a later stage.
    m_startQuestStage.currentQuestPoints =
        isPassed || isComplete ? m_startQuestStage.targetQuestPoints : end.stageData.currQuestPoints;
    co_await IncreaseProgress(m_startQuestStage, start, progressBarGrowTimeMax);
    if (isPassed || isComplete) {
        ShowStage("Complete");
        co_await motion::Scale(m_miniStage, 1, punchTextAnimTime).From(1.05);
    }
    // A completed quest keeps the word "Complete". Otherwise the bar runs again from the start of
    // the stage that the quest is in now; stages skipped between them aren't played.
    if (isPassed && !isComplete) {
        ShowStage(Format("Stage {0}", end.stageData.currStageNumber));
        const QuestStage& next = *m_quest->currentStageData;
        co_await IncreaseProgress(next, next.startQuestPoints, progressBarGrowTimeMax);
    }
    // The button appears only for a completed quest that has a prize.
    m_collectButton->Object()->SetActive(isComplete && QuestsController::HasPrize(*m_quest));
    m_collectButton->SetInteractable(true);
    // Raised last, after the bars have run, with false if the quest is complete.
    OnIntroAnimDone.Raise(!isComplete);
}

// --- clicks

// While the panel moves, it ignores clicks: a trigger that its clip can't take yet would play later.
void GameQuestPanelView::OnPanelClick()
{
    if (m_isEndScreen)
        return QuestsController::Instance()->OpenQuestPopup();
    if (m_fold == Fold::Unfolded)
        return CloseIfOpen();
    if (!m_quest || m_fold != Fold::Folded)
        return;
    // Raised before the opening, because this panel listens too: while it is folded, its own
    // CloseIfOpen does nothing, but later it could fold the panel again.
    TableBannerView::Instance()->OnCloseClicked.Raise(); // closes the other panels' tooltips
    m_sequence = OpenForAWhile();
}

void GameQuestPanelView::CloseIfOpen()
{
    // A panel that is folding already is left alone, so the closing clip isn't started twice. The
    // new routine takes the place of the one that would have kept the panel open.
    if (m_fold == Fold::Unfolding || m_fold == Fold::Unfolded)
        m_sequence = InGamePanelToMini();
}

void GameQuestPanelView::OnCollect()
{
    QuestSounds::collectGlitter();
    QuestsController::Instance()->ShowQuestAwardPopup(PopupManager::AddMode::ShowAndRemove, m_quest);
    // Hidden after the click, so that the same prize isn't opened a second time from here.
    m_collectButton->Object()->SetActive(false);
}

// --- the badge

void GameQuestMiniView::SetData(const std::string& multi, const IMSGoodsList& goods, float outAngle)
{
    panelOutAngle = outAngle;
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
    // Turns the badge to angle zero at an even speed. The object is activated first, so that the
    // turn can be seen.
    motion::Rotate(m_tweenRotate, Vector3{0, 0, 0}, 0.15).Ease(motion::Ease::Linear);
}

}
