/*
 * Connects the lobby button to the topical event. Nothing about the event is stored here: level,
 * activity, time, badge and progress are asked of NewTopicalsController whenever they are needed.
 * Its signals drive the button: received data leads to a check of activation, new progress to an
 * update, and expiry to the handling of the end.
 */
#include "rummy/topicals/LobbyFooterTopicalsButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/DateUtils.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterTopicalsButton)

int LobbyFooterTopicalsButton::GetMinLevel() const
{
    return NewTopicalsController::Instance()->GetMinLevel();
}

bool LobbyFooterTopicalsButton::IsFeatureActive() const
{
    return NewTopicalsController::Instance()->IsActive();
}

void LobbyFooterTopicalsButton::ListenForActivation()
{
    NewTopicalsController::Instance()->OnTopicalsDataReceived.Add(
        this, &LobbyFooterTopicalsButton::CheckActivation);
}

void LobbyFooterTopicalsButton::SetListeners()
{
    const auto topicals = NewTopicalsController::Instance();
    topicals->OnTopicalProgressUpdated.Add(this, &LobbyFooterTopicalsButton::UpdateButton);
    topicals->OnTopicalExpired.Add(this, &LobbyFooterTopicalsButton::HandlePlanEnded);
}

void LobbyFooterTopicalsButton::OnClick()
{
    // The click is recorded before the controller reacts to it, whatever that reaction is.
    AnalyticsController::Instance()->LogEvent("topical_footer_button_clicked");
    ReportActivity("TopicalFooterPressed");
    NewTopicalsController::Instance()->FooterButtonClicked();
}

int64_t LobbyFooterTopicalsButton::GetRemainingSeconds() const
{
    // The -1 means that there is no event, as opposed to 0 seconds left.
    const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical();
    return topical ? DateUtils::TotalSeconds(topical->Plan.EndDate) : -1;
}

void LobbyFooterTopicalsButton::InitializeNotifications()
{
    // The badge is set only while there is an event; three chests in the state ReadyToCollect give
    // 3.
    if (const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical())
        m_notificationBadge->SetNotification(
            int(topical->GetCheckpointsWithState(ProgressBarCheckpointState::ReadyToCollect).size()));
}

void LobbyFooterTopicalsButton::SetProgressBar()
{
    if (const auto topical = NewTopicalsController::Instance()->CurrentlyActiveTopical()) {
        // The bar takes whole numbers, so both values are converted.
        const auto [points, target] = topical->GetCurrentProgression();
        m_progressBar->InitializeWithProgressionCount(int(points), int(target));
    }
}

}
