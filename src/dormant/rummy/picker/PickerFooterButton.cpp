/*
 * Keeps a footer button in step with the picker: its timer, its count of picks and whether it is
 * visible. Setup runs when the button is enabled and again whenever the picker service reports
 * data. The end of a plan, noticed by Setup or by the timer, leads to HandlePlanEnded.
 */
#include "dormant/rummy/picker/PickerFooterButton.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/picker/RummyPickerService.h"

namespace rummy {

REGISTER_COMPONENT(PickerFooterButton, m_timer, m_notifications, OnClick)

namespace {

constexpr int64_t secondsPerDay = 24 * 3600;

bool IsPickerActive()
{
    const auto picker = RummyPickerController::Instance();
    return picker && picker->IsActive();
}

}

void PickerFooterButton::OnEnabled()
{
    // The button can be enabled repeatedly, so the old subscription goes first to keep just one.
    RummyPickerService::Instance()->OnData.Remove(this, &PickerFooterButton::Setup);
    RummyPickerService::Instance()->OnData.Add(this, &PickerFooterButton::Setup);
    Setup();
}

void PickerFooterButton::Setup()
{
    if (!IsPickerActive()) {
        // Only a plan that was shown can end here. A button that has not shown one stays
        // subscribed and waits for data.
        if (std::exchange(m_showsPlan, false))
            HandlePlanEnded();
        return;
    }
    m_showsPlan = true;
    SetTimer();
    m_notifications->SetNotification(RummyPickerController::Instance()->CurrentPicksAmount());
}

void PickerFooterButton::SetTimer()
{
    const auto settings = LocalDataController::Instance();
    const int days = settings->GetSettingAsInt("picker_footer_days_threshold", 2);
    const int64_t remaining = RummyPickerController::Instance()->RemainingSeconds();
    // The countdown appears only near the end: with the default of 2 days, at less than 172800
    // seconds.
    if (remaining >= days * secondsPerDay)
        m_timer->Hide();
    else
        m_timer->Initialize([] { return RummyPickerController::Instance()->RemainingSeconds(); },
                            WhileAlive(this, [this] { HandlePlanEnded(); }));
}

void PickerFooterButton::HandlePlanEnded()
{
    Log("Picker plan ended, hiding Picker Footer button");
    // From now on new data does not reach Setup, until OnEnabled subscribes again.
    RummyPickerService::Instance()->OnData.Remove(this, &PickerFooterButton::Setup);
    Object()->Parent()->SetActive(false);
}

void PickerFooterButton::OnClick()
{
    ReportActivity("PickerFooterPressed");
    if (IsPickerActive())
        RummyPickerController::Instance()->OpenPickerPopup();
    else
        LogWarning("Picker lobby button was pressed while Picker was inactive!");
}

}
