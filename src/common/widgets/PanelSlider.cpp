/*
 * Slides the panel between x = 0, where it is open, and one panel width beyond its edge. m_isOpen
 * makes repeated calls to open or close do nothing.
 */
#include "common/widgets/PanelSlider.h"

#include "common/base/Log.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(PanelSlider, m_startingClosed, m_slideTime, m_easeType, OpenPanel, ClosePanel, Slide,
                   ForceReset, OnOpen, OnClose)

void PanelSlider::OnCreated()
{
    m_isOpen = !m_startingClosed;
    const float pivot = Object()->Pivot().x;
    if (pivot != 0 && pivot != 1)
        LogError("The sliding panel " + Object()->Name() + " needs a horizontal pivot of 0 or 1");
}

void PanelSlider::MoveTo(float x, bool immediately)
{
    m_slide.Stop();
    if (immediately)
        Object()->SetAnchoredPosition({x, Object()->AnchoredPosition().y});
    else
        m_slide = motion::MoveAnchored(Object(), motion::Axis::X, x, m_slideTime).Ease(m_easeType);
}

void PanelSlider::OpenPanel(bool immediately)
{
    if (m_isOpen)
        return;
    MoveTo(0, immediately);
    OnOpen.Raise();
    m_isOpen = true;
}

void PanelSlider::ClosePanel(bool immediately)
{
    if (!m_isOpen)
        return;
    // With a width of 300, a pivot of 0 gives -300 and a pivot of 1 gives 300.
    MoveTo(Object()->Pivot().x == 0 ? -Object()->Width() : Object()->Width(), immediately);
    OnClose.Raise();
    m_isOpen = false;
}

void PanelSlider::ForceReset()
{
    // The flag is set to the opposite of the wanted state, or the check in OpenPanel or ClosePanel
    // could return before moving the panel.
    m_isOpen = m_startingClosed;
    SlideTo(!m_startingClosed, true);
}

}
