/*
 * Turns pointer movement during a drag into events for a rising or falling value. The start of a
 * drag raises one in any case, later moves only when the direction reverses. It goes by the
 * pointer, not by the value, so events also come while the slider rests at its end.
 */
#include "engine/ui/SliderValueChangingEventPropagator.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(SliderValueChangingEventPropagator, m_pointerUpAndDragEnd, OnSliderValueIncreased,
                   OnSliderValueDecreased, OnSliderPointerUp, OnSliderDragEnd)

// How far the pointer has moved towards the slider's maximum.
float SliderValueChangingEventPropagator::Rise(const PointerEventPointer& event) const
{
    switch (Get<Slider>()->GetDirection()) {
    case Direction::LeftToRight:
        return event->movement.x;
    case Direction::RightToLeft:
        // A move of -5 is a rise of 5 here.
        return -event->movement.x;
    case Direction::BottomToTop:
        return event->movement.y;
    case Direction::TopToBottom:
        return -event->movement.y;
    }
    return 0;
}

void SliderValueChangingEventPropagator::Tell(bool increased)
{
    m_lastDirection = increased;
    (increased ? OnSliderValueIncreased : OnSliderValueDecreased).Raise();
}

void SliderValueChangingEventPropagator::OnBeginDrag(const PointerEventPointer& event)
{
    // No movement along the track counts as a decrease.
    Tell(Rise(event) > 0);
}

void SliderValueChangingEventPropagator::OnDrag(const PointerEventPointer& event)
{
    const float rise = Rise(event);
    if (rise != 0 && (rise > 0) != m_lastDirection)
        Tell(rise > 0);
}

void SliderValueChangingEventPropagator::OnEndDrag(const PointerEventPointer&)
{
    if (m_pointerUpAndDragEnd)
        OnSliderDragEnd.Raise();
}

void SliderValueChangingEventPropagator::OnPointerUp(const PointerEventPointer&)
{
    OnSliderPointerUp.Raise();
}

}
