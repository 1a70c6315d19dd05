#include "engine/ui/Slider.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"

namespace engine::ui {

REGISTER_COMPONENT(Slider)

void Slider::Describe(Members<Slider>& members)
{
    members.Field("minimum", &Slider::m_minimum)
        .Field("maximum", &Slider::m_maximum)
        .Field("value", &Slider::m_value)
        .Field("direction", &Slider::m_direction)
        .Field("knob", &Slider::m_knob)
        .Field("fill", &Slider::m_fill)
        .Event("change", &Slider::OnValueChanged)
        .Event("release", &Slider::OnReleased)
        .Operation("SetValue", &Slider::SetValue);
}

void Slider::OnCreated()
{
    SetSilently(m_value);
}

void Slider::SetValue(float value)
{
    const float before = m_value;
    SetSilently(value);
    if (m_value != before)
        OnValueChanged.Raise(m_value);
}

void Slider::SetSilently(float value)
{
    // Not a number counts as the least.
    m_value = value > m_minimum ? std::min(value, std::max(m_minimum, m_maximum)) : m_minimum;
    Place();
}

void Slider::SetRange(float minimum, float maximum)
{
    m_minimum = minimum;
    m_maximum = maximum;
    SetValue(m_value);
    Place();
}

void Slider::SetDirection(Direction direction)
{
    m_direction = direction;
    Place();
}

void Slider::Place()
{
    const float range = m_maximum - m_minimum;
    const float part = range > 0 ? (m_value - m_minimum) / range : 0;
    const float size = KnobPart();
    if (m_fill)
        Stretch(*m_fill, 0, part);
    if (m_knob)
        Stretch(*m_knob, part * (1 - size), part * (1 - size) + size);
}

void Slider::Stretch(SceneObject& object, float from, float to)
{
    if (IsReversed())
        std::tie(from, to) = std::pair(1 - to, 1 - from);
    Vector2 low = object.AnchorMin();
    Vector2 high = object.AnchorMax();
    (IsVertical() ? low.y : low.x) = from;
    (IsVertical() ? high.y : high.x) = to;
    object.SetAnchors(low, high);
}

// Where along the track a point lies, from its beginning.
float Slider::PartAt(Vector2 screen) const
{
    const auto track = m_knob->Parent();
    const auto point = Screen::OntoPlane(*track, screen);
    const Rect area = track->Rectangle();
    const float length = Along(area.Size());
    if (!point || length <= 0)
        return 0;
    const float part = (Along(*point) - Along({area.x, area.y})) / length;
    return IsReversed() ? 1 - part : part;
}

void Slider::OnPointerDown(const PointerEventPointer& event)
{
    Control::OnPointerDown(event);
    if (event->button != 0 || !m_knob || !IsUsable())
        return;
    // Taken by its knob it stays where it is, else it jumps there.
    const auto point = Screen::OntoPlane(*m_knob, event->position);
    m_grip = 0;
    if (point && m_knob->Rectangle().Contains(*point)) {
        const float range = m_maximum - m_minimum;
        const float part = range > 0 ? (m_value - m_minimum) / range : 0;
        m_grip = PartAt(event->position) - part * (1 - KnobPart()) - KnobPart() / 2;
    }
    OnDrag(event);
}

void Slider::OnPointerUp(const PointerEventPointer& event)
{
    const bool wasPressed = IsPressed();
    Control::OnPointerUp(event);
    if (wasPressed && m_knob && IsUsable())
        OnReleased.Raise();
}

void Slider::OnDrag(const PointerEventPointer& event)
{
    if (!IsPressed() || !m_knob || !IsUsable())
        return;
    const float free = 1 - KnobPart();
    const float part = free > 0 ? (PartAt(event->position) - m_grip - KnobPart() / 2) / free : 0;
    SetValue(m_minimum + std::clamp(part, 0.F, 1.F) * (m_maximum - m_minimum));
}

}
