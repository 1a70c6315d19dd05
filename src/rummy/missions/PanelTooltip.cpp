#include "rummy/missions/PanelTooltip.h"

#include "cardGames/table/TableBannerView.h"
#include "engine/motion/Animator.h"

namespace rummy {

REGISTER_COMPONENT(PanelTooltip, m_animator, m_tooltip)

void PanelTooltip::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &PanelTooltip::HideTooltip);
}

void PanelTooltip::ShowTooltip(double seconds)
{
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_isOpen = true;
    m_tooltip->SetActive(true);
    m_animator->ResetTrigger("Anim_Out");
    m_animator->SetTrigger("Anim_In");
    m_hiding = HideLater(seconds);
    OnShown.Raise();
}

void PanelTooltip::Toggle(double seconds)
{
    if (m_isOpen)
        return HideTooltip();
    ShowTooltip(seconds);
    TableBannerView::Instance()->HandleBannerClearButton(true);
}

Routine PanelTooltip::HideLater(double seconds)
{
    co_await Seconds(seconds);
    HideTooltip();
}

void PanelTooltip::HideTooltip()
{
    m_hiding.Stop();
    if (!std::exchange(m_isOpen, false))
        return;
    TableBannerView::Instance()->HandleBannerClearButton(false);
    m_animator->ResetTrigger("Anim_In");
    m_animator->SetTrigger("Anim_Out");
}

}
