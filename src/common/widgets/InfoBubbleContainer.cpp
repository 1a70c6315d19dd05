/*
 * Gives every bubble the same text and shows the one that suits the button's position when it is
 * clicked. SetPlacement changes only the bubbles unless it gets None, so OnClick turns on
 * m_blackingOut itself afterwards.
 */
#include "common/widgets/InfoBubbleContainer.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(InfoBubble, m_description)
REGISTER_COMPONENT(InfoBubbleContainer, m_infoBubbles, m_blackingOut, OnClick, Hide)

void InfoBubble::SetData(const std::string& description)
{
    m_description->SetText(description);
}

void InfoBubbleContainer::HideBubbles()
{
    m_isActive = false;
    for (const auto& bubble : m_infoBubbles)
        bubble->Object()->SetActive(false);
}

void InfoBubbleContainer::SetData(const std::string& description)
{
    for (const auto& bubble : m_infoBubbles)
        bubble->SetData(description);
    Hide();
}

void InfoBubbleContainer::SetPlacement(Placement placement)
{
    HideBubbles();
    if (placement == Placement::None) {
        m_blackingOut->SetActive(false);
        return;
    }
    // The placement serves as the index, so the list needs an entry for each one except None.
    m_infoBubbles.at(size_t(placement))->Object()->SetActive(true);
    m_isActive = true;
}

void InfoBubbleContainer::Hide()
{
    HideBubbles();
    m_blackingOut->SetActive(false);
}

void InfoBubbleContainer::OnClick()
{
    if (m_isActive)
        return Hide();
    const Vector3 place = Object()->Position();
    const bool isLeft = place.x < 0;
    // A button at (-200, -100) lies to the lower left, so its bubble opens to the right and up.
    if (place.y < 0)
        SetPlacement(isLeft ? Placement::RightUp : Placement::LeftUp);
    else
        SetPlacement(isLeft ? Placement::RightDown : Placement::LeftDown);
    m_blackingOut->SetActive(true);
}

}
