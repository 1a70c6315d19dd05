/*
 * Opens and closes a sample tooltip together with the strip's clear button. While the panel is
 * enabled it listens to the strip's OnCloseClicked, so a close raised by anyone hides the tooltip.
 * The strip may be missing when the panel is enabled or disabled, but Tap needs it.
 */
#include "qa/kit/KitPanel.h"

#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(KitPanel, m_isLive, m_tooltip, SetLive, Tap)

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
    // Has to be read before the event is raised: that event runs CloseTooltip, after which the
    // tooltip would look closed and a tap could no longer close it.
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
