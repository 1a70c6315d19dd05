#include "common/popups/LoadingAssetPopup.h"

#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(LoadingAssetPopup, Progress, Spinner, closeButton, Loader_len, progress_image,
                   m_progress_text, Button_Cancel_Clicked)

void LoadingAssetPopup::Show(PopupManager* manager)
{
    playIntroAnim = false;
    PopupBase::Show(manager);
    Progress->SetActive(showProgress);
    Spinner->SetActive(!showProgress);
    if (!showProgress && !m_patience.IsRunning())
        m_patience = ShowCancelButton();
}

Routine LoadingAssetPopup::ShowCancelButton()
{
    co_await RealSeconds(8);
    if (closeButton)
        closeButton->SetActive(true);
}

void LoadingAssetPopup::UpdateProgress(float progress_value)
{
    if (!progress_image || !m_progress_text)
        return;
    progress_image->SetLocalPosition({Loader_len * progress_value - Loader_len, 0, 0});
    m_progress_text->SetText(Format("%{0:F2}", progress_value * 100));
}

void LoadingAssetPopup::Button_Cancel_Clicked()
{
    if (cancel_delegate)
        engine::Guarded(&typeid(*this), "cancel", cancel_delegate);
    HideThis();
}

}
