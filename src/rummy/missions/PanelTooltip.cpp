/*
 * Opens and closes a panel's tooltip through two animator triggers, and closes it by itself after
 * a given time. The OnCloseClicked event of the table's strip is shared by these tooltips: raising
 * it closes whichever is open. A tooltip placed below the strip is moved again in each late frame.
 */
#include "rummy/missions/PanelTooltip.h"

#include "cardGames/table/TableBannerView.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"

namespace rummy {

REGISTER_COMPONENT(PanelTooltip, m_animator, m_tooltip)

void PanelTooltip::OnCreated()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Add(this, &PanelTooltip::HideTooltip);
    // The template's position and height are kept, because a tooltip below the strip changes both.
    m_besidePanel = m_tooltip->AnchoredPosition();
    m_height = m_tooltip->Size().y;
}

void PanelTooltip::ShowTooltip(double seconds, Place place)
{
    // This event reaches HideTooltip of this object too, so it has to be raised before m_isOpen is
    // set, or the tooltip would close itself at once.
    TableBannerView::Instance()->OnCloseClicked.Raise();
    m_isOpen = true;
    m_tooltip->SetActive(true);
    constexpr float heightWithoutDetails = 100;
    m_tooltip->SetAnchoredPosition(m_besidePanel);
    m_tooltip->SetHeight(place == Place::BesideThePanel ? m_height : heightWithoutDetails);
    // The details are switched only when the place changes, which relies on their being visible in
    // the template at first.
    if (std::exchange(m_place, place) != place)
        for (const char* detail : {"Tables", "Timer"})
            if (const auto part = m_tooltip->Find(detail))
                part->SetActive(place == Place::BesideThePanel);
    // A trigger left over from a close just before would otherwise compete with the opening.
    m_animator->ResetTrigger("Anim_Out");
    m_animator->SetTrigger("Anim_In");
    m_hiding = HideLater(seconds);
    OnShown.Raise();
}

// Below the strip it covers nothing of the results. It stays there while the panel moves to close a gap.
void PanelTooltip::OnLateFrame()
{
    if (m_place != Place::BelowTheStrip || !m_tooltip->IsActive())
        return;
    constexpr float gap = 8;
    const auto strip = TableBannerView::Instance()->Need("Strip");
    ui::Layout::Update(*strip); // or else the panel moves after this
    const Rect area = strip->Rectangle();
    // If the strip's lower edge is at 40 and the tooltip is 100 high, its centre goes to 40 - 8 -
    // 50 = -18.
    m_tooltip->SetPosition(strip->ToWorld({area.Right(), area.y - gap - m_tooltip->Size().y / 2}));
}

void PanelTooltip::Toggle(double seconds)
{
    if (m_isOpen)
        return HideTooltip();
    ShowTooltip(seconds);
    // This has to follow ShowTooltip, whose event may make another tooltip hide and call the same
    // method with false.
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
    // A repeated call ends here, so no second "Anim_Out" is set while the tooltip is already
    // closed.
    if (!std::exchange(m_isOpen, false))
        return;
    TableBannerView::Instance()->HandleBannerClearButton(false);
    m_animator->ResetTrigger("Anim_In");
    m_animator->SetTrigger("Anim_Out");
}

}
