/*
 * Shows a wait as a bar or a spinner, and offers to cancel it only after a while. Show starts a
 * timer that reveals the close button after eight seconds; from then on OnClose cancels too, by
 * the same path as the button.
 */
#include "common/popups/LoadingAssetPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(LoadingAssetPopup, m_progress, m_spinner, m_closeButton, m_loaderLen, m_progressImage,
                   m_progressText, OnCancel)

void LoadingAssetPopup::Show(PopupManager* manager)
{
    // Set ahead of the base call, so that it already holds while the base class shows the popup.
    playIntroAnim = false;
    PopupBase::Show(manager);
    m_progress->SetActive(showProgress);
    m_spinner->SetActive(!showProgress);
    // Showing the popup again while the timer runs does not restart the wait.
    if (!m_patience.IsRunning())
        m_patience = ShowCancelButton();
}

Routine LoadingAssetPopup::ShowCancelButton()
{
    co_await RealSeconds(8);
    if (m_closeButton)
        m_closeButton->SetActive(true);
}

void LoadingAssetPopup::UpdateProgress(float progressValue)
{
    if (!m_progressImage || !m_progressText)
        return;
    // The image slides in from the left: with a length of 726 it stands at -726 for 0, at -363 for
    // 0.5 and at 0 when complete.
    m_progressImage->SetLocalPosition({m_loaderLen * progressValue - m_loaderLen, 0, 0});
    m_progressText->SetText(wording::Percent(double(progressValue) * 100));
}

void LoadingAssetPopup::OnClose()
{
    if (m_closeButton && m_closeButton->IsShown())
        OnCancel();
}

void LoadingAssetPopup::OnCancel()
{
    // The delegate is optional; the popup closes without one as well.
    if (cancelDelegate)
        engine::Guarded(&typeid(*this), "cancel", cancelDelegate);
    HideThis();
}

}
