/*
 * Draws one feature's button for a given state and reacts to clicks and to the end of the
 * feature's plan. StateOf derives the state, Show applies it to the view, and InitializeTimer
 * decides whether to count down now, wait for the last hours or do neither. Both the wait and the
 * countdown lead back to Show, unless the plan's end leaves nothing to show; then ButtonPlanEnded
 * is raised for the owner to act on. Prize, countdown and progress exclude one another, in that
 * order of precedence.
 */
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "foundation/Wording.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterBaseButton, m_customElements)

namespace {

constexpr int64_t secondsPerHour = 3600;
constexpr int64_t secondsPerDay = 24 * secondsPerHour;
constexpr float dimmedBrightness = 0.52F;

}

REGISTER_RECORD(LobbyFooterButtonComponent, componentTag, componentObject)

Ref<LobbyFooterBaseButton> LobbyFooterBaseButton::Make(const Ref<Feature>& feature,
                                                       const Ref<SceneObject>& parent)
{
    // The feature is attached only after the template has been made, so OnCreated must not rely on
    // m_feature, and Show must not be called before this point.
    const auto button = Template::Make<LobbyFooterBaseButton>(feature->About().button.view, parent);
    button->m_feature = feature;
    return button;
}

LobbyFooterButtonState LobbyFooterBaseButton::StateOf(const Feature& feature)
{
    using enum LobbyFooterButtonState;
    // The lock is tested first, so a feature that is closed to the player counts as Locked even
    // when it has no button or isn't running.
    if (!feature.IsOpenToPlayer())
        return Locked;
    if (!feature.HasButton())
        return Inactive;
    return feature.IsRunning() ? Active : feature.IsComingSoon() ? ComingSoon : Inactive;
}

void LobbyFooterBaseButton::OnCreated()
{
    m_buttonImage = Need<ui::Image>("Thing");
    m_notificationBadge = Object()->GetBelow<FooterNotificationView>(true);
    m_progressBar = Object()->GetBelow<LobbyFooterProgressBar>(true);
    m_footerTimer = Object()->GetBelow<LobbyFooterTimer>(true);
    Get<ui::Button>()->OnClick.Add(this, &LobbyFooterBaseButton::Press);
}

void LobbyFooterBaseButton::Show(LobbyFooterButtonState state)
{
    m_state = state;
    const bool isComingSoon = state == LobbyFooterButtonState::ComingSoon;
    const bool isLocked = state == LobbyFooterButtonState::Locked;
    const float brightness = isComingSoon || isLocked ? dimmedBrightness : 1;
    m_buttonImage->SetColour({brightness, brightness, brightness, 1});
    Object()->Find("Lock")->SetActive(isLocked);
    Get<ui::Button>()->SetInteractable(!isComingSoon && !isLocked);
    m_feature->DressButton(*Object());
    if (isLocked)
        Need<ui::Label>("Lock/Level")->SetText(wording::Level(m_feature->MinLevel()));

    const bool hasPrize = state == LobbyFooterButtonState::Active && m_feature->HasPrize();
    if (const auto label = Object()->Find("Prize"))
        label->SetActive(hasPrize);
    // A prize keeps InitializeTimer from being called at all, so no countdown starts while there
    // is something to collect.
    const bool countsDown = state == LobbyFooterButtonState::Active && !hasPrize && InitializeTimer();
    if (m_footerTimer && !countsDown)
        m_footerTimer->Hide(); // A countdown of an earlier plan must not end this one.
    if (const auto label = Object()->Find("ComingSoon"))
        label->SetActive(isComingSoon);
    if (m_notificationBadge)
        m_notificationBadge->SetNotification(state == LobbyFooterButtonState::Active ? m_feature->Badge()
                                                                                     : 0);
    if (m_progressBar) { // It shares its position with the countdown.
        const auto progress = m_feature->ButtonProgress();
        const bool isShown = state == LobbyFooterButtonState::Active && !countsDown && !hasPrize;
        // A fill of 0 hides the bar. The feature's own text has to be set afterwards, because this
        // call writes the percentage into the same label.
        m_progressBar->InitializeWithProgressionPercent(isShown ? progress.fill : 0, 0);
        if (!progress.text.empty())
            m_progressBar->SetText(progress.text);
    }
}

bool LobbyFooterBaseButton::InitializeTimer()
{
    m_lastHours.Stop();
    if (!m_footerTimer)
        return false;
    const auto settings = LocalDataController::Instance();
    const Feature::Button& button = m_feature->About().button;
    const int days = settings->GetSettingAsInt(button.settings + "_footer_days_threshold", -1);
    const int hours =
        settings->GetSettingAsInt(button.settings + "_footer_hours_threshold", button.countdownHours);
    const int64_t remaining = m_feature->RemainingSeconds();
    // The larger threshold wins. By default the days are -1, which gives a negative number, so the
    // hours decide: with 24 hours, longest is 86400.
    const int64_t longest = std::max(days * secondsPerDay, hours * secondsPerHour);
    // Too early for the countdown, so wait until it is due. With 90000 seconds remaining and
    // longest at 86400, the wait is 3601 seconds, which leaves 86399. The extra second matters: at
    // exactly 86400 the test would still say too early.
    if (remaining >= longest)
        m_lastHours = ShowAfter(remaining - longest + 1);
    if (remaining < 1 || remaining >= longest)
        return false;
    // The first function holds its own reference to the feature. The second uses this button,
    // hence WhileAlive.
    m_footerTimer->Initialize([feature = m_feature] { return feature->RemainingSeconds(); },
                              WhileAlive(this, [this] { HandlePlanEnded(); }));
    return true;
}

// The lobby may stay open until the countdown has to begin.
Routine LobbyFooterBaseButton::ShowAfter(int64_t seconds)
{
    co_await RealSeconds(double(seconds));
    // The button may have begun to leave or changed its state during the wait, and must not be
    // drawn as active again.
    if (m_state == LobbyFooterButtonState::Active)
        Show(m_state);
}

void LobbyFooterBaseButton::HandlePlanEnded()
{
    // Showing it as Active again doesn't restart the countdown while less than one second remains,
    // since InitializeTimer then returns false.
    if (m_feature->GoesOnAfterCountdown())
        Show(LobbyFooterButtonState::Active);
    else if (m_feature->IsComingSoon())
        Show(LobbyFooterButtonState::ComingSoon);
    else
        ButtonPlanEnded.Raise();
}

void LobbyFooterBaseButton::Press()
{
    // The click is reported even if the screen can no longer open.
    const Feature::Button& description = m_feature->About().button;
    if (!description.clickEvent.empty())
        AnalyticsController::Instance()->LogEvent(description.clickEvent);
    if (!description.clickActivity.empty())
        ReportActivity(description.clickActivity);
    if (m_feature->CanOpenScreen()) // Its plan may have just ended.
        m_feature->OpenScreen();
}

void LobbyFooterBaseButton::PerformExitAction(Action onExitActionsDone)
{
    // The state changes before the animation starts, so that the owner can tell a leaving button
    // from a live one and doesn't send it off twice.
    m_state = LobbyFooterButtonState::Inactive;
    Get<ui::Button>()->SetInteractable(false);
    motion::Sequence(this)
        .Append(motion::Scale(Object(), 1.1F, 0.3))
        .Append(motion::Scale(Object(), 0, 0.3))
        .Then(this, std::move(onExitActionsDone))
        .Play();
}

Ref<SceneObject> LobbyFooterBaseButton::GetCustomElement(std::string_view componentKey) const
{
    // If a tag occurs twice, the first element is returned.
    const auto found =
        std::ranges::find(m_customElements, componentKey, &LobbyFooterButtonComponent::componentTag);
    return found == m_customElements.end() ? nullptr : found->componentObject;
}

}
