/*
 * Shows a panel when the controller prompts before closing, and leaves the feature on a yes. A
 * second component hides its own panel once the lounge is ready.
 */
#include "dormant/features/picker/PickerAreYouSure.h"

namespace features::picker {

REGISTER_COMPONENT(PickerAreYouSure, m_container, OnYes, OnNo)
REGISTER_COMPONENT(PickerEmptyBarView, m_container)

void PickerAreYouSure::OnModelSet()
{
    m_controller->OnClosePrompt.Add(this, [this] { m_container->SetActive(true); });
}

void PickerAreYouSure::OnYes()
{
    // Reported before the feature is left.
    m_controller->BaseFeature()->ReportEvent("PickerQuitAnyway", {}, 1257);
    m_controller->ExitFeature();
}

void PickerEmptyBarView::OnModelSet()
{
    m_controller->OnLoungeReady.Add(this, [this] { m_container->SetActive(false); });
}

}
