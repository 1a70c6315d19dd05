#include "rummy/missions/PanelTooltip.h"

#include "cardGames/table/TableBannerView.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Screen.h"

namespace rummy {

REGISTER_COMPONENT(PanelTooltip, m_animator, m_tooltip)

void PanelTooltip::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &PanelTooltip::HideTooltip);
    m_besidePanel = m_tooltip->AnchoredPosition();
    m_height = m_tooltip->Size().y;
}

void PanelTooltip::ShowTooltip(double seconds, Place place)
{
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_isOpen = true;
    m_tooltip->SetActive(true);
    m_tooltip->SetAnchoredPosition(m_besidePanel);
    m_tooltip->SetHeight(m_height);
    if (std::exchange(m_place, place) != place)
        for (const char* detail : {"Tables", "Timer"})
            if (const auto part = m_tooltip->Find(detail))
                part->SetActive(place == Place::BesideThePanel);
    if (place == Place::BelowTheStrip)
        PlaceBelowTheStrip();
    m_animator->ResetTrigger("Anim_Out");
    m_animator->SetTrigger("Anim_In");
    m_hiding = HideLater(seconds);
    OnShown.Raise();
}

// There it covers nothing of the results.
void PanelTooltip::PlaceBelowTheStrip()
{
    constexpr float gap = 8;
    constexpr float heightWithoutDetails = 100;
    m_tooltip->SetHeight(heightWithoutDetails);
    const Rect strip = engine::Screen::BoundsOf(*TableBannerView::Instance()->Need("Strip"));
    const Rect bounds = engine::Screen::BoundsOf(*m_tooltip);
    m_tooltip->SetAnchoredPosition(m_besidePanel +
                                   Vector2{strip.Right() - bounds.Right(), strip.y - gap - bounds.Top()});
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
