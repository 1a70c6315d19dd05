/*
 * Holds a value within a range and shows it through the anchors of a fill and a knob. A new value
 * passes through SetSilently, which clamps it and has Place lay out both parts; SetValue adds the
 * event. Input runs the other way: a press records where the knob was gripped, and OnDrag turns
 * the pointer's place on the track back into a value.
 */
#include "engine/ui/Slider.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Drafts.h"

namespace engine::ui {

REGISTER_COMPONENT(Slider, m_minimum, m_maximum, m_value, m_direction, m_knob, m_fill, OnValueChanged,
                   OnReleased, SetValue)

namespace {

// <slider value="0.5" valueChanged="..."/>; `direction` makes it vertical. The knob stays within the track.
void ExpandSlider(NodeDraft& node)
{
    const std::string* direction = node.Find("direction");
    const bool upright = direction && (*direction == "BottomToTop" || *direction == "TopToBottom");
    const bool reversed = direction && (*direction == "RightToLeft" || *direction == "TopToBottom");
    SetDefaultSize(node, upright ? Vector2{44, 260} : Vector2{260, 44});
    // These paths name the children added below, so renaming Way, Fill or Knob means changing them
    // too.
    SetDefault(node, "image", "Way/Knob");
    SetDefault(node, "fill", "Way/Fill");
    SetDefault(node, "knob", "Way/Knob");
    const std::string stretch = upright ? "centre-stretch" : "middle-stretch";
    AddComponent(node, "Image", {{"colour", "#00000000"}});
    AddChild(node, "image",
             {{"name", "Track"},
              {"sprite", "slider/track"},
              {"anchor", stretch},
              {upright ? "width" : "height", "18"},
              {"hit", "false"}});
    // The inset of 20 is half the knob's 40, so the knob's centre can travel the whole Way without
    // the knob leaving the slider.
    AddChild(node, "object",
             {{"name", "Way"}, {"anchor", "fill"}, {"inset", upright ? "0 20 0 20" : "20 0 20 0"}});
    NodeDraft& way = node.children.back();
    // The inset of -17 extends the fill at its starting end into that margin, to 3 from the
    // slider's edge.
    AddChild(
        way, "image",
        {{"name", "Fill"},
         {"sprite", "slider/fill"},
         {"anchor", stretch},
         {upright ? "width" : "height", "12"},
         {"inset", upright ? (reversed ? "0 -17 0 0" : "0 0 0 -17") : (reversed ? "0 0 -17 0" : "-17 0 0 0")},
         {"hit", "false"}});
    AddChild(way, "image",
             {{"name", "Knob"}, {"sprite", "slider/knob"}, {"size", "40 40"}, {"hit", "false"}});
}

// <bar value="0.65" colour="moss"/> is a progress bar.
void ExpandBar(NodeDraft& node)
{
    const std::string colour = node.Take("colour");
    SetDefaultSize(node, {240, 30});
    SetDefault(node, "look", "None");
    SetDefault(node, "fill", "Way/Fill");
    AddComponent(node, "Image", {{"sprite", "bar/track"}, {"hit", "false"}});
    // The fill starts 24 before the Way, at 27 - 24 = 3 from the edge. In a bar 240 wide the Way
    // is 210, so a value of 0.5 draws 105 + 24 = 129.
    AddChild(node, "object", {{"name", "Way"}, {"anchor", "fill"}, {"inset", "27 3 3 3"}});
    AddChild(node.children.back(), "image",
             {{"name", "Fill"},
              {"sprite", "bar/" + (colour.empty() ? "brass" : colour)},
              {"anchor", "fill"},
              {"inset", "-24 0 0 0"},
              {"hit", "false"}});
    // The template's own children, such as a label, lie above the fill.
    std::rotate(node.children.begin(), node.children.end() - 1, node.children.end());
}

const NodeKind slider("slider", "Slider", ExpandSlider);
const NodeKind bar("bar", "Slider", ExpandBar);

}

void Slider::OnCreated()
{
    SetSilently(m_value);
}

void Slider::SetValue(float value)
{
    const float before = m_value;
    SetSilently(value);
    // Compared after clamping, so pushing beyond the maximum while already there raises nothing.
    if (m_value != before)
        OnValueChanged.Raise(m_value);
}

// If the maximum is below the minimum, the minimum wins: with 5 and 3 every value becomes 5.
void Slider::SetSilently(float value)
{
    // NaN counts as the minimum.
    m_value = value > m_minimum ? std::min(value, std::max(m_minimum, m_maximum)) : m_minimum;
    Place();
}

float Slider::ValuePart() const
{
    const float range = m_maximum - m_minimum;
    // An empty range counts as 0 and avoids a division by zero.
    return range > 0 ? (m_value - m_minimum) / range : 0;
}

void Slider::Place()
{
    const float part = ValuePart();
    const float size = KnobPart();
    if (m_fill) {
        // Hidden at the minimum, because the negative inset would still leave a stub of the fill
        // in sight.
        m_fill->SetActive(part > 0);
        Stretch(*m_fill, 0, part);
    }
    // A knob that covers 0.2 of the track spans 0.4 to 0.6 at half the range. With 0 both anchors
    // meet at the value.
    if (m_knob)
        Stretch(*m_knob, part * (1 - size), part * (1 - size) + size);
}

void Slider::Stretch(SceneObject& object, float from, float to)
{
    // Mirrors the span and swaps its ends, so 0 to 0.3 becomes 0.7 to 1.
    if (IsReversed())
        std::tie(from, to) = std::pair(1 - to, 1 - from);
    Vector2 low = object.AnchorMin();
    Vector2 high = object.AnchorMax();
    (IsVertical() ? low.y : low.x) = from;
    (IsVertical() ? high.y : high.x) = to;
    if (low != object.AnchorMin() || high != object.AnchorMax())
        object.SetAnchors(low, high);
}

// Returns the position of a screen point along the track, as a fraction of its length.
float Slider::PartAt(Vector2 screen) const
{
    // Callers must have checked m_knob. The track is the knob's parent, not the slider itself.
    const auto track = m_knob->Parent();
    const auto point = Screen::OntoPlane(*track, screen);
    const Rect area = track->Rectangle();
    const float length = Along(area.Size());
    if (!point || length <= 0)
        return 0;
    const float part = (Along(*point) - Along({area.x, area.y})) / length;
    return IsReversed() ? 1 - part : part;
}

void Slider::SetRange(float minimum, float maximum)
{
    m_minimum = minimum;
    m_maximum = maximum;
    // Clamps the old value to the new range, and raises the event only if that changes it.
    SetValue(m_value);
    Place();
}

void Slider::OnPointerDown(const PointerEventPointer& event)
{
    Control::OnPointerDown(event);
    if (!m_knob || !IsUsable())
        return;
    // A press on the knob leaves the value unchanged; a press elsewhere moves the knob there.
    const auto point = Screen::OntoPlane(*m_knob, event->position);
    m_grip = 0;
    // With a knob of part 0 at 0.5, a press at 0.53 gives a grip of 0.03, which OnDrag subtracts
    // again.
    if (point && m_knob->Rectangle().Contains(*point))
        m_grip = PartAt(event->position) - ValuePart() * (1 - KnobPart()) - KnobPart() / 2;
    OnDrag(event);
}

void Slider::OnPointerUp(const PointerEventPointer& event)
{
    // Read before the base class handles the release, which may end the pressed state.
    const bool wasPressed = IsPressed();
    Control::OnPointerUp(event);
    if (wasPressed && m_knob && IsUsable())
        OnReleased.Raise();
}

void Slider::OnDrag(const PointerEventPointer& event)
{
    if (!IsPressed() || !m_knob || !IsUsable())
        return;
    // The share of the track left for the knob to move in. If it covers 0.2, a pointer at 0.7
    // without grip gives (0.7 - 0.1) / 0.8 = 0.75.
    const float free = 1 - KnobPart();
    const float part = free > 0 ? (PartAt(event->position) - m_grip - KnobPart() / 2) / free : 0;
    SetValue(m_minimum + std::clamp(part, 0.F, 1.F) * (m_maximum - m_minimum));
}

}
