/*
 * Draws the footer buttons for quests and for the topical event with one shared routine. SetView
 * clears the button, asks the subclass for the level that locks it, and lets ShowFeature fill it
 * only if there is no lock. The subclasses subscribe to their controllers, so that each change
 * draws the button anew from the start.
 */
#include "dormant/rummy/topicals/older/FooterButtonViews.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/quests/QuestsController.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(FooterButtonViewBase, m_theme, m_notification, m_fill, m_progress, m_progressText,
                   m_comingSoon, m_lockedQuest, m_lockText, m_endsIn, m_endsInText)
REGISTER_COMPONENT(QuestsFooterButtonView, OnQuestsClick)
REGISTER_COMPONENT(TopicalsFooterButtonView, OnTopicalsClick)

namespace {

constexpr int64_t lastHours = 8 * 3600;

}

void FooterButtonViewBase::OnFirstFrame()
{
    // Subscribing comes before the first drawing, so later changes are not missed.
    Subscribe();
    SetView();
}

void FooterButtonViewBase::SetView()
{
    // The old countdown must stop first, or it could go on writing its text and hide the sign of a
    // newer one.
    m_timerRoutine.Stop();
    // Everything optional is switched off here, because ShowFeature and its helpers only switch
    // things on.
    m_theme->Object()->SetActive(false);
    m_progress->SetActive(false);
    m_endsIn->SetActive(false);
    m_notification->Hide();
    const int lock = LevelOfLock();
    m_lockText->SetText(wording::Level(lock));
    m_lockedQuest->SetActive(lock > 0);
    // ShowFeature also fills the button, and it runs only when the lock is 0, so a locked button
    // shows no progress or timer. False from it means that there is nothing to show yet.
    m_comingSoon->SetActive(lock == 0 && !ShowFeature());
}

void FooterButtonViewBase::ShowProgress(float part, const std::string& text)
{
    m_fill->SetFill(part);
    m_progress->SetActive(true);
    m_progressText->SetText(text);
}

void FooterButtonViewBase::ShowEnd(int64_t endDate)
{
    // Only the last 8 hours are counted down. With 28800 seconds or more left, the sign stays
    // hidden until a later drawing finds less.
    const int64_t left = DateUtils::TotalSeconds(endDate);
    if (left >= lastHours)
        return;
    m_endsIn->SetActive(true);
    m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(left)), m_endsInText, " ",
                                         [this] { m_endsIn->SetActive(false); });
}

// --- quests

void QuestsFooterButtonView::Subscribe()
{
    QuestsController::Instance()->OnQuestsDataReceived.Add(this, [this] { SetView(); });
}

int QuestsFooterButtonView::LevelOfLock() const
{
    const auto quests = QuestsController::Instance();
    const int level = SignedInLevel();
    // There are two locks. If quests open at level 10 and the second ones at 20, level 5 is locked
    // until 10. Level 15 is locked until 20 without an active quest, but is open with one.
    if (level < quests->OpeningLevel())
        return quests->OpeningLevel();
    return !quests->GetActiveQuest() && level < quests->minSecondQuestsLevel ? quests->minSecondQuestsLevel
                                                                             : 0;
}

bool QuestsFooterButtonView::ShowFeature()
{
    const auto quests = QuestsController::Instance();
    const auto quest = quests->GetActiveQuest();
    if (!quest)
        return false;
    m_theme->SetSprite(quests->GetQuestBoostIconFooter(quest->questId));
    m_theme->Object()->SetActive(true);
    // Below one percent the bar stays hidden instead of standing empty.
    if (const int percent = quest->currentStageData->StageProgressPercent(); percent >= 1)
        ShowProgress(float(percent) / 100, Format("{0}%", percent));
    ShowEnd(quest->endDate);
    // The badge counts only the stages whose state is Completed, not all entries of the list.
    m_notification->SetNotification(int(std::ranges::count(quest->completedStages, QuestStageState::Completed,
                                                           &CompletedQuestStage::stageState)));
    return true;
}

void QuestsFooterButtonView::OnQuestsClick()
{
    ReportActivity("QuestFooterPressed");
    QuestsController::Instance()->OpenQuestPopup();
}

// --- the topical event

void TopicalsFooterButtonView::Subscribe()
{
    NewTopicalsController::Instance()->OnTopicalProgressUpdated.Add(this, [this] { SetView(); });
    // Expiry has to redraw too, as the button would otherwise keep the progress of an event that
    // is over.
    NewTopicalsController::Instance()->OnTopicalExpired.Add(this, [this] { SetView(); });
}

int TopicalsFooterButtonView::LevelOfLock() const
{
    const auto topicals = NewTopicalsController::Instance();
    // The lock depends on the controller's requirements, and the minimum level is merely the
    // number shown for it.
    return topicals->IsTopicalRequirementsFilled() ? 0 : topicals->MinLevel();
}

bool TopicalsFooterButtonView::ShowFeature()
{
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    if (!topical)
        return false;
    const auto [points, target] = topical->GetCurrentProgression();
    // 30 of 120 points fill a quarter of the bar. A target of zero counts as reached, which also
    // avoids dividing by it.
    ShowProgress(target > 0 ? float(points) / float(target) : 1, topical->GetCurrentProgressionText(true));
    ShowEnd(topical->plan.endDate);
    // The badge counts the checkpoints whose prizes are ready to collect.
    m_notification->SetNotification(
        int(topical->GetCheckpointsWithState(ProgressBarCheckpointState::ReadyToCollect).size()));
    return true;
}

void TopicalsFooterButtonView::OnTopicalsClick()
{
    ReportActivity("TopicalFooterPressed");
    NewTopicalsController::Instance()->OpenTopicalPopup(NewTopicalsController::AddMode::ShowAndRemove);
}

}
