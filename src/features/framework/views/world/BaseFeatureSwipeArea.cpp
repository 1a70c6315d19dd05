/*
 * Follows a drag along one axis and hands its distance to DragPage, until a flick or the release
 * ends it with a call of ChangePage. After a flick m_isDragging is false, so the rest of the same
 * drag is ignored.
 */
#include "features/framework/views/world/BaseFeatureSwipeArea.h"

#include "engine/scene/World.h"

namespace features::framework {

REGISTER_COMPONENT(BaseFeatureSwipeArea, m_step, m_swipeThreshold, m_swipeType, m_invertDirection)

void BaseFeatureSwipeArea::OnCreated()
{
    engine::World::Current().OnFocusGained.Add(this, &BaseFeatureSwipeArea::ChangePage, 0, false, true);
}

void BaseFeatureSwipeArea::OnBeginDrag(const ui::PointerEventPointer&)
{
    // A drag that is already running goes on even during an animation.
    m_isDragging = m_isDragging || !m_isAnimating;
    m_lastTotalDragDelta = 0;
}

void BaseFeatureSwipeArea::OnDrag(const ui::PointerEventPointer& event)
{
    if (!m_isDragging)
        return;
    const float offset = GetDragOffset(*event);
    const float before = std::exchange(m_lastTotalDragDelta, offset);
    // With a threshold of 100, a move from 20 to 150 is a flick; one from 60 to 150 is not, but
    // still turns the page on release.
    const bool isFlick = std::abs(offset) > m_swipeThreshold && std::abs(offset - before) > m_swipeThreshold;
    if (isFlick)
        EndDragWith(offset);
    else
        DragPage(offset);
}

void BaseFeatureSwipeArea::OnEndDrag(const ui::PointerEventPointer& event)
{
    if (m_isDragging)
        EndDragWith(GetDragOffset(*event));
}

float BaseFeatureSwipeArea::GetDragOffset(const ui::PointerEvent& event) const
{
    const Vector2 way = event.position - event.pressPosition;
    return m_swipeType == SwipeType::Horizontal ? way.x : way.y;
}

void BaseFeatureSwipeArea::EndDragWith(float offset)
{
    m_isDragging = false;
    int change = 0;
    // Without inversion, 150 gives m_step and -150 gives -m_step; a shorter drag leaves 0.
    if (std::abs(offset) > m_swipeThreshold)
        change = (offset >= 0) == m_invertDirection ? -m_step : m_step;
    ChangePage(change, true, false);
}

}
