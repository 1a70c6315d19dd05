/*
 * Scrolls a content object inside a view by moving its anchored position. SpanOf measures both
 * afresh for each axis, so changes of the layout are noticed, and Position expresses the place as
 * 0 to 1. A drag moves the content at once, while the wheel's distance and the speed of a drag are
 * kept in m_axes and used up by Glide in OnLateFrame. Report then passes the position to the bars
 * and the listeners, and m_reporting keeps the bars from answering. Index 0 of m_axes is
 * horizontal and 1 is vertical, like the bool that the methods take.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/ScrollBar.h"

namespace engine::ui {

namespace {

constexpr float step = float(Clock::step);
constexpr float wheelWay = 110; // units per notch
constexpr float wheelPace = 0.25F;
constexpr float slowing = 0.97F; // the speed factor per frame after a fling
constexpr float slowest = 10;    // units per second
constexpr float fast = 150;
constexpr float pull = 18; // the strength of the elastic ends
constexpr float softness = 0.55F;
constexpr float smallestChange = 1e-4F;
constexpr float smallestWay = 0.01F; // smaller distances are rounding errors

float Along(Vector2 point, bool vertical)
{
    return vertical ? point.y : point.x;
}

}

REGISTER_COMPONENT(ScrollView, m_content, m_horizontal, m_vertical, m_horizontalBar, m_verticalBar,
                   OnScrolled, SetHorizontalPosition, SetVerticalPosition)

// The children of <scroll spacing="8"> are the rows of the list, and become children of "Content".
// horizontal="true" makes it scroll sideways, and bar="false" leaves the scroll bar out.
static const NodeKind scroll("scroll", "ScrollView", [](NodeDraft& node) {
    const std::string* given = node.Find("horizontal");
    const bool lies = given && *given == "true";
    const bool hasBar = node.Take("bar") != "false";
    const std::string spacing = node.Take("spacing");
    const std::string padding = node.Take("padding");
    SetDefault(node, "vertical", lies ? "false" : "true");
    SetDefault(node, "content", "Content");
    AddComponent(node, "Image", {{"colour", "#00000000"}}); // allows dragging between the rows too
    AddComponent(node, "Mask", {});

    // Takes over the node's children, so that the node itself is left with Content and the bar.
    NodeDraft content{lies ? "row" : "column",
                      {{"name", "Content"},
                       {"anchor", lies ? "left-stretch" : "top-stretch"},
                       {"spacing", spacing.empty() ? "8" : spacing},
                       {"padding", padding.empty() ? "12" : padding}},
                      {},
                      std::exchange(node.children, {}),
                      node.where};
    AddComponent(content, "FitContents", {{lies ? "width" : "height", "true"}});
    if (hasBar) {
        // Leave space for the scroll bar beside the rows.
        content.Set("inset", lies ? "0 0 0 22" : "0 0 22 0");
        SetDefault(node, lies ? "horizontalBar" : "verticalBar", "Bar");
    }
    node.children.push_back(std::move(content));
    if (!hasBar)
        return;
    AddChild(node, "object",
             {{"name", "Bar"},
              {"anchor", lies ? "bottom-stretch" : "right-stretch"},
              {lies ? "height" : "width", "14"}});
    NodeDraft& bar = node.children.back();
    // Vertical position 0 is the lower end of the list, so the bar runs from bottom to top.
    AddComponent(bar, "ScrollBar",
                 {{"image", "Knob"}, {"knob", "Knob"}, {"direction", lies ? "LeftToRight" : "BottomToTop"}});
    AddChild(bar, "image", {{"name", "Track"}, {"sprite", "scroll/track"}, {"anchor", "fill"}});
    AddChild(bar, "image", {{"name", "Knob"}, {"sprite", "scroll/thumb"}, {"anchor", "fill"}});
});

void ScrollView::OnCreated()
{
    if (m_horizontalBar)
        m_horizontalBar->OnValueChanged.Add(this, &ScrollView::MoveByBar, false);
    if (m_verticalBar)
        m_verticalBar->OnValueChanged.Add(this, &ScrollView::MoveByBar, true);
}

void ScrollView::OnDisabled()
{
    // Tell skips components that are not running, so the end of the drag may not arrive here.
    m_dragging = false;
    Stop();
}

void ScrollView::SetAxes(bool horizontal, bool vertical)
{
    m_horizontal = horizontal;
    m_vertical = vertical;
}

void ScrollView::SetContent(const Ref<SceneObject>& content)
{
    m_content = content;
    Stop();
}

// --- geometry

float ScrollView::Span::Excess(float place) const
{
    // Gives the signed way back into the allowed range. With 400 units hidden, a place of 30 gives
    // -30, and one of -450 gives 50.
    const float excess = (hidden > 0 ? std::clamp(place, -hidden, 0.F) : rest) - place;
    return std::abs(excess) < smallestWay ? 0 : excess;
}

float ScrollView::Span::Position() const
{
    // With 400 units hidden, a low of -100 gives 0.25. A vertical list shorter than its view
    // counts as being at the top, 1.
    return hidden > 0 ? -low / hidden : rest > 0 ? 1 : 0;
}

Rect ScrollView::ContentArea() const
{
    const Rect area = m_content->Rectangle();
    // A detour through world space would lose everything while a popup above has a scale of 0.
    const auto toView = [this](Vector3 point) {
        if (!m_content->IsBelow(Object()))
            return Object()->ToLocal(m_content->ToWorld(point)).Flat();
        for (auto object = m_content; object != Object(); object = object->Parent())
            point =
                Matrix::Make(object->LocalPosition(), object->LocalRotation(), object->LocalScale()) * point;
        return point.Flat();
    };
    // Two corners are enough as long as the content is not rotated against the view.
    const Vector2 low = toView({area.x, area.y});
    const Vector2 high = toView({area.Right(), area.Top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

ScrollView::Span ScrollView::SpanOf(bool vertical) const
{
    const Rect view = Object()->Rectangle();
    const Rect content = m_content ? ContentArea() : view;
    // In a view 300 high, a list of 200 has hidden = -100 and rest = 100, which lifts its lower
    // edge until the tops meet.
    const float hidden = Along(content.Size() - view.Size(), vertical);
    // Short lists are aligned to the top or to the left.
    return {Along({content.x - view.x, content.y - view.y}, vertical), hidden, vertical ? -hidden : 0};
}

void ScrollView::MoveContent(Vector2 way)
{
    if (m_content && way != Vector2())
        m_content->SetAnchoredPosition(m_content->AnchoredPosition() + way);
}

// --- position

Vector2 ScrollView::Position() const
{
    return {SpanOf(false).Position(), SpanOf(true).Position()};
}

void ScrollView::SetPosition(Vector2 position)
{
    Stop();
    if (!m_reported) // Listeners also want to know the first position that code sets.
        m_reported = Position();
    // At position 0.5 with 400 units hidden, low has to be -200, so from -100 the way is -100. An
    // axis with nothing hidden stays where it is.
    Vector2 way;
    const Span across = SpanOf(false);
    const Span up = SpanOf(true);
    if (across.hidden > 0)
        way.x = -position.x * across.hidden - across.low;
    if (up.hidden > 0)
        way.y = -position.y * up.hidden - up.low;
    MoveContent(way);
    Report();
}

void ScrollView::Stop()
{
    for (Axis& axis : m_axes)
        axis.speed = axis.wheel = 0;
}

void ScrollView::MoveByBar(bool vertical, float position)
{
    // Report sets the bar's value, and the bar's event can lead back here. Setting the position
    // then would call Stop and end a fling.
    if (m_reporting)
        return;
    motion::StopAllOf(this);
    if (vertical)
        SetVerticalPosition(position);
    else
        SetHorizontalPosition(position);
}

void ScrollView::Report()
{
    const Vector2 position = Position();
    m_reporting = true;
    for (const bool vertical : {false, true}) {
        if (const auto bar = vertical ? m_verticalBar : m_horizontalBar) {
            const float view = Along(Object()->Size(), vertical);
            const float content = view + SpanOf(vertical).hidden;
            bar->SetPart(content > view ? view / content : 1);
            bar->SetValue(Along(position, vertical));
        }
    }
    m_reporting = false;
    // m_reported is replaced only when the change is large enough, so slow movements add up until
    // they are reported. The first call only stores the position.
    const bool changed = m_reported && (std::abs(position.x - m_reported->x) > smallestChange ||
                                        std::abs(position.y - m_reported->y) > smallestChange);
    if (changed || !m_reported)
        m_reported = position;
    if (changed)
        OnScrolled.Raise(position);
}

// --- input

bool ScrollView::WantsDrag(const PointerEvent& event) const
{
    const Vector2 way = event.position - event.pressPosition;
    // The larger movement decides the axis. A sideways drag on a list that only scrolls vertically
    // is refused, so a receiver further up may take it.
    const bool vertical = std::abs(way.y) > std::abs(way.x);
    return IsOn(vertical) && SpanOf(vertical).hidden > smallestWay;
}

void ScrollView::OnTouched(const PointerEventPointer& event)
{
    // A touch that stops a fast-moving list must not click the row that happens to be under the finger.
    for (const Axis& axis : m_axes)
        if (std::abs(axis.speed) > fast)
            event->mayClick = false;
    Stop();
}

void ScrollView::OnBeginDrag(const PointerEventPointer& event)
{
    const auto point = Screen::OntoPlane(*Object(), event->position);
    if (!point)
        return;
    motion::StopAllOf(this);
    m_dragging = true;
    // The grip is the distance from the pointer to the content's lower edge. OnDrag keeps it, so
    // the content does not jump to the pointer.
    for (const bool vertical : {false, true})
        m_axes[vertical].grip = SpanOf(vertical).low - Along(*point, vertical);
}

void ScrollView::OnDrag(const PointerEventPointer& event)
{
    const auto point = Screen::OntoPlane(*Object(), event->position);
    if (!m_dragging || !point)
        return;
    const auto way = [&](bool vertical) {
        if (!IsOn(vertical))
            return 0.F;
        const Span span = SpanOf(vertical);
        const float place = Along(*point, vertical) + m_axes[vertical].grip;
        // Beyond its ends, the content resists the drag more and more.
        const float excess = span.Excess(place);
        const float length = std::max(Along(Object()->Size(), vertical), 1.F);
        // The give approaches the view's length but does not reach it: in a view 300 long, 100
        // units beyond an end become about 46.
        const float given = (1 - 1 / (std::abs(excess) * softness / length + 1)) * length;
        return place + excess - std::copysign(given, excess) - span.low;
    };
    MoveContent({way(false), way(true)});
}

void ScrollView::OnEndDrag(const PointerEventPointer&)
{
    // The speed measured during the drag stays in m_axes and becomes the fling.
    m_dragging = false;
}

void ScrollView::OnWheel(const PointerEventPointer& event)
{
    motion::StopAllOf(this); // Each of its steps would end the wheel's movement.
    // A vertical wheel also scrolls a horizontal list.
    if (m_vertical)
        m_axes[1].wheel -= event->wheel.y * wheelWay;
    else
        m_axes[0].wheel += event->wheel.y * wheelWay;
    m_axes[0].wheel -= event->wheel.x * wheelWay;
}

void ScrollView::OnLateFrame()
{
    if (!m_content)
        return;
    const auto way = [&](bool vertical) {
        Axis& axis = m_axes[vertical];
        const Span span = SpanOf(vertical);
        // Updated even while the axis is off or dragged, so that the next difference covers one
        // frame only.
        const float last = std::exchange(axis.last, span.low);
        if (!IsOn(vertical))
            return 0.F;
        if (m_dragging) {
            // Smooths the speed: at a steady 1000 it reads 350 after one frame and 577.5 after
            // two. A finger that rests before it lets go brings it down again.
            axis.speed += ((span.low - last) / step - axis.speed) * 0.35F;
            return 0.F;
        }
        const float glided = Glide(axis, span);
        // Counts the glide as already seen, so that a drag starting next does not measure it as
        // its own speed.
        axis.last += glided;
        return glided;
    };
    MoveContent({way(false), way(true)});
    Report();
}

// Returns how far the content moves on its own in this frame.
float ScrollView::Glide(Axis& axis, const Span& span)
{
    float way = 0;
    if (axis.wheel != 0) {
        // Covers a quarter of the remaining way per frame, 27.5 of 110 and then about 20.6, and
        // the last unit at once.
        way = std::abs(axis.wheel) < 1 ? axis.wheel : axis.wheel * wheelPace;
        axis.wheel -= way;
        if (const float excess = span.Excess(span.low + way); excess != 0) {
            way += excess;
            axis.wheel = 0;
        }
    }
    const float excess = span.Excess(span.low + way);
    if (excess != 0) {
        if (std::abs(excess) < 0.5F && std::abs(axis.speed) < 60) {
            axis.speed = 0;
            return way + excess;
        }
        // A critically damped spring, which draws the content back to its end without swinging to
        // and fro.
        axis.speed += (excess * pull * pull - 2 * pull * axis.speed) * step;
    } else {
        // From 1000 units per second, a fling falls below 10 after about 150 frames and then
        // stops.
        axis.speed = std::abs(axis.speed) < slowest ? 0 : axis.speed * slowing;
    }
    return way + axis.speed * step;
}

}
