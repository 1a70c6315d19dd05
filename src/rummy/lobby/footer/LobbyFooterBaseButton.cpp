#include "rummy/lobby/footer/LobbyFooterBaseButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Log.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterBaseButton, m_customElements)

namespace {

constexpr int64_t secondsPerHour = 3600;
constexpr int64_t secondsPerDay = 24 * secondsPerHour;
constexpr float lockedBrightness = 0.52F;

}

REGISTER_RECORD(LobbyFooterButtonComponent, componentTag, componentObject)

void LobbyFooterBaseButton::OnCreated()
{
    m_buttonImage = Need<ui::Image>("Thing");
    m_notificationBadge = Object()->GetBelow<FooterNotificationView>(true);
    m_progressBar = Object()->GetBelow<LobbyFooterProgressBar>(true);
    m_footerTimer = Object()->GetBelow<LobbyFooterTimer>(true);
    Get<ui::Button>()->OnClick.Add(this, &LobbyFooterBaseButton::OnClick);
}

void LobbyFooterBaseButton::RegisterOnFeatureActivation(Action onFeatureActivated)
{
    AwaitNextActivation(std::move(onFeatureActivated));
    CheckActivation();
}

void LobbyFooterBaseButton::AwaitNextActivation(Action onFeatureActivated)
{
    m_onFeatureActivated = std::move(onFeatureActivated);
    if (!std::exchange(m_listensForActivation, true))
        ListenForActivation();
}

void LobbyFooterBaseButton::CheckActivation()
{
    if (m_onFeatureActivated && IsFeatureActive())
        std::exchange(m_onFeatureActivated, nullptr)();
}

void LobbyFooterBaseButton::Initialize(LobbyFooterButtonState buttonState)
{
    Log("FooterButtons - Initializing button " + Object()->Name());
    Setup(buttonState);
}

void LobbyFooterBaseButton::Setup(LobbyFooterButtonState buttonState)
{
    if (buttonState == LobbyFooterButtonState::Active) {
        SetToOpen();
    } else if (buttonState == LobbyFooterButtonState::Locked) {
        const std::string key = SettingsPrefix() + "_footer_locked_when_inactive";
        if (IsFeatureActive() || LocalDataController::Instance()->GetSettingAsBool(key, true))
            SetToLocked();
        else
            Object()->Destroy();
    }
}

void LobbyFooterBaseButton::SetToOpen()
{
    InitComingSoon(false);
    ShowLock(false);
    SetButtonImage();
    const bool countsDown = InitializeTimer();
    InitializeNotifications();
    if (!std::exchange(m_hasListeners, true))
        SetListeners();

    // The countdown and the bar share their position.
    if (countsDown && m_progressBar)
        m_progressBar->Object()->SetActive(false);
    else
        SetProgressBar();
}

void LobbyFooterBaseButton::SetToLocked()
{
    SetButtonImage();
    InitComingSoon(false);
    ShowLock(true);
    Need<ui::Label>("Lock/Level")->SetText(Format("LVL {0}", GetMinLevel()));
    SetButtonInteraction(false);
}

void LobbyFooterBaseButton::ShowLock(bool isLocked)
{
    const float brightness = isLocked ? lockedBrightness : 1;
    m_buttonImage->SetColour({brightness, brightness, brightness, 1});
    Object()->Find("Lock")->SetActive(isLocked);
}

void LobbyFooterBaseButton::InitComingSoon(bool showComingSoon)
{
    SetButtonInteraction(!showComingSoon);
    if (const auto indication = Object()->Find("ComingSoon"))
        indication->SetActive(showComingSoon);
}

void LobbyFooterBaseButton::SetButtonInteraction(bool isInteractable)
{
    Get<ui::Button>()->SetInteractable(isInteractable);
}

bool LobbyFooterBaseButton::InitializeTimer()
{
    if (!m_footerTimer)
        return false;
    const auto settings = LocalDataController::Instance();
    const int days = settings->GetSettingAsInt(SettingsPrefix() + "_footer_days_threshold", -1);
    const int hours = settings->GetSettingAsInt(SettingsPrefix() + "_footer_hours_threshold", 24);
    const int64_t remaining = GetRemainingSeconds();
    if (remaining < 1 || remaining >= std::max(days * secondsPerDay, hours * secondsPerHour)) {
        m_footerTimer->Hide(); // A countdown of an earlier plan must not end this one.
        return false;
    }
    m_footerTimer->Initialize(remaining, days, hours, WhileAlive(this, [this] { HandlePlanEnded(); }));
    return true;
}

void LobbyFooterBaseButton::ReportClick(const std::string& feature)
{
    AnalyticsController::Instance()->LogEvent(feature + "_footer_button_clicked");
    ReportActivity(feature + "FooterPressed");
}

void LobbyFooterBaseButton::PerformExitAction(Action onExitActionsDone)
{
    SetButtonInteraction(false);
    motion::Sequence(this)
        .Append(motion::Scale(Object(), 1.1F, 0.3))
        .Append(motion::Scale(Object(), 0, 0.3))
        .Then(this, std::move(onExitActionsDone))
        .Play();
}

Ref<SceneObject> LobbyFooterBaseButton::GetCustomElement(std::string_view componentKey) const
{
    const auto found =
        std::ranges::find(m_customElements, componentKey, &LobbyFooterButtonComponent::componentTag);
    return found == m_customElements.end() ? nullptr : found->componentObject;
}

}
