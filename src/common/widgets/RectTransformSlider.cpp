/*
 * Slides its object between m_xDestination and the x position it had at first, and raises an event
 * for each change of state.
 */
#include "common/widgets/RectTransformSlider.h"

#include "common/base/Log.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(RectTransformSlider, m_slideTime, m_xDestination, m_easeType, OpenPanel, ClosePanel,
                   OnPanelOpened, OnPanelClosed)

void RectTransformSlider::OnCreated()
{
    const float pivot = Object()->Pivot().x;
    if (pivot != 0 && pivot != 1)
        LogError("The sliding panel " + Object()->Name() + " needs a horizontal pivot of 0 or 1");
}

void RectTransformSlider::RememberOrigin()
{
    // The position is stored only once, because after opening, the object is no longer at its
    // origin.
    if (!m_xOrigin)
        m_xOrigin = Object()->LocalPosition().x;
}

void RectTransformSlider::MoveTo(float x, bool immediately)
{
    // A slide still under way would otherwise compete with the new position.
    m_slide.Stop();
    if (immediately)
        Object()->SetLocalPosition({x, Object()->LocalPosition().y, 0});
    else
        m_slide = motion::Move(Object(), motion::Axis::X, x, m_slideTime).Ease(m_easeType);
}

void RectTransformSlider::OpenPanel(bool immediately)
{
    if (m_isOpen)
        return;
    RememberOrigin(); // It may be opened before its first frame.
    MoveTo(m_xDestination, immediately);
    m_isOpen = true;
    OnPanelOpened.Raise();
}

void RectTransformSlider::ClosePanel(bool immediately)
{
    if (!m_isOpen)
        return;
    // The origin is set here, since m_isOpen becomes true only after OpenPanel has called
    // RememberOrigin.
    MoveTo(*m_xOrigin, immediately);
    m_isOpen = false;
    OnPanelClosed.Raise();
}

}
