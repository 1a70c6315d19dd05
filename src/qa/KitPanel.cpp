/*
 * Opens and closes a panel's tooltip and tells the table banner about it. While enabled, the panel
 * listens to the banner's close event, which Tap also raises so that other listening panels close
 * theirs.
 */
#include "qa/KitPanel.h"

#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(KitPanel)

void KitPanel::Describe(Members<KitPanel>& members)
{
    members.Field("live", &KitPanel::m_isLive)
        .Field("m_tooltip", &KitPanel::m_tooltip)
        .Operation("SetLive", &KitPanel::SetLive)
        .Operation("Tap", &KitPanel::Tap);
}

void KitPanel::OnEnabled()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &KitPanel::CloseTooltip);
}

void KitPanel::OnDisabled()
{
    CloseTooltip();
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Remove(this, &KitPanel::CloseTooltip);
}

void KitPanel::Tap()
{
    // Must be read before the event is raised, because that closes this panel's tooltip too. A
    // closed tooltip gives true and opens again after the event; an open one gives false and stays
    // closed.
    const bool open = !m_tooltip->IsActive();
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_tooltip->SetActive(open);
    TableBannerView::Instance()->HandleBannerClearButton(open);
}

void KitPanel::CloseTooltip()
{
    m_tooltip->SetActive(false);
}

}
