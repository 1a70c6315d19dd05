/*
 * Turns window events and simulated ones into calls on the objects under the pointers. Both kinds
 * wait in m_events until Run, in the input phase, renews the hit tests, serves notices and then
 * handles the rest in order. A Pointer keeps what took a press, what may be dragged and what is
 * hovered; Down, Move and Up lead a gesture through these, and End closes it for Up and Cancel
 * alike. A change of the front canvas or a refused press starts a short time in which presses are
 * ignored.
 */
#include "engine/ui/Input.h"

#include "engine/core/Clock.h"
#include "engine/scene/Closing.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Receivers.h"
#include "engine/ui/Selection.h"

namespace engine::ui {

using render::WindowEvent;
using Kind = WindowEvent::Kind;

namespace {

constexpr float dragDistance = 10;
constexpr float dragDistanceFromButton = 40; // A hand that clicks may slide.
constexpr double hastyTime = 0.4;            // after the screen has changed

Ref<Input> instance;

Ref<SceneObject> PressReceiverOf(const Ref<SceneObject>& hit)
{
    const auto receiver = NearestWith<PressReceiver>(hit);
    return receiver ? receiver : NearestWith<ClickReceiver>(hit);
}

// An object that takes presses itself gets only the drags that begin with one.
Ref<SceneObject> DragTaker(const Ref<SceneObject>& nearest, const Ref<SceneObject>& pressed,
                           const PointerEvent& event)
{
    // Starts at the nearest drag receiver and goes outwards until one wants the drag, so an inner
    // list can leave a drag to an outer one.
    for (auto object = nearest; object; object = NearestWith<DragReceiver>(object->Parent()))
        for (const auto& receiver : object->GetAll<DragReceiver>())
            if ((object == pressed || !object->Get<PressReceiver>()) &&
                receiver.As<Component>()->IsRunning() && receiver->WantsDrag(event))
                return object;
    return {};
}

// Returns the selected object that takes keys, or null. One that a popup covers gets none.
Ref<SceneObject> FocusedField()
{
    const auto selected = Selection::Selected();
    const bool isInReach = selected && selected->Get<KeyReceiver>() &&
                           NearestWith<KeyReceiver>(TopmostAt(Spot(selected).screen)) == selected;
    return isInReach ? selected : nullptr;
}

}

Spot::Spot(const SceneObject* object)
    : screen(Screen::FromWorld(object->ToWorld(Vector3(object->Rectangle().Centre()))))
{
}

// The mouse or a finger.
struct Input::Pointer {
    PointerEventPointer event = std::make_shared<PointerEvent>();
    bool present = false; // the mouse is over the window, or the finger touches it
    bool down = false;
    bool isNew = false;       // went down in this frame, and may be up again
    Ref<SceneObject> pressed; // took the press and waits for its release
    Ref<SceneObject> dragged;
    std::vector<Ref<SceneObject>> hovered; // the object under it and all its ancestors
    Ref<SceneObject> lastTapped;           // may be a card whose table takes the press
    uint64_t seenChanges = 0;              // the world's change count at the last hit test
    // Far enough back that the first press isn't taken for a quick second one.
    double pressTime = -1e9;               // of the last press

    bool Touches() const { return down || isNew; }
};

Input::Input(World& world, render::Window* window) : m_world(world), m_window(window)
{
    instance = this;
    FollowWindow();
    world.AddSystem(Phase::Input, [input = Ref(this)] {
        if (input)
            input->Run();
    });
}

Input::~Input() = default;

Ref<Input> Input::Instance()
{
    return instance;
}

// --- simulated input

void Input::Take(std::span<const WindowEvent> events)
{
    for (const WindowEvent& event : events) {
        // A fast mouse reports several moves per frame, and only the last position matters.
        const bool goesOn = event.kind == Kind::PointerMove && !m_events.empty() &&
                            m_events.back().kind == Kind::PointerMove &&
                            m_events.back().pointer == event.pointer;
        if (goesOn)
            m_events.back() = event;
        else
            m_events.push_back(event);
    }
}

// In simulated input, finger 0 is the mouse.
void Input::Point(Kind kind, int finger, Vector2 position)
{
    WindowEvent event;
    event.kind = kind;
    event.pointer = finger;
    event.touch = finger > 0;
    event.position = position;
    m_events.push_back(std::move(event));
}

void Input::Press(const Spot& spot, int finger)
{
    Point(Kind::PointerDown, finger, spot.screen);
}

void Input::MoveTo(const Spot& spot, int finger)
{
    Point(Kind::PointerMove, finger, spot.screen);
}

void Input::Release(int finger)
{
    // Find its latest position, including the events that are still queued.
    Vector2 position;
    if (const auto known = m_pointers.find(finger); known != m_pointers.end())
        position = known->second->event->position;
    for (const WindowEvent& event : m_events)
        if (event.pointer == finger && (event.kind == Kind::PointerDown || event.kind == Kind::PointerMove))
            position = event.position;
    Point(Kind::PointerUp, finger, position);
}

void Input::Click(const Spot& spot)
{
    Press(spot);
    Release();
}

void Input::Drag(const Spot& from, const Spot& to)
{
    Press(from);
    // These two moves bypass the merging in Take. If the distance is 60, the midpoint can start a
    // drag at 30 on plain ground, where 10 is enough; from a button inside a list 40 is needed, so
    // the last move starts it.
    MoveTo((from.screen + to.screen) * 0.5F);
    MoveTo(to);
    Release();
}

void Input::TurnWheel(const Spot& spot, Vector2 notches)
{
    Point(Kind::Wheel, 0, spot.screen);
    m_events.back().wheel = notches;
}

void Input::Type(std::string letters)
{
    WindowEvent event;
    event.kind = Kind::Text;
    event.text = std::move(letters);
    m_events.push_back(std::move(event));
}

void Input::PressKey(render::Key key, bool shift)
{
    for (const Kind kind : {Kind::KeyDown, Kind::KeyUp}) {
        WindowEvent event;
        event.kind = kind;
        event.key = key;
        event.shift = shift;
        m_events.push_back(std::move(event));
    }
}

// --- state

void Input::IgnoreHastyPresses()
{
    if (instance)
        instance->m_screenChanged = Clock::RealNow();
}

bool Input::TakesPresses()
{
    // Looks at the screen now, as it may have changed since Run did so.
    FollowScreen();
    return TakesPressesAt(Clock::RealNow());
}

bool Input::TakesPressesAt(double time) const
{
    return time - m_screenChanged >= hastyTime - Clock::slack;
}

int Input::TouchCount() const
{
    return int(std::ranges::count_if(m_pointers, [](const auto& each) { return each.second->Touches(); }));
}

Vector2 Input::FirstTouch() const
{
    for (const auto& [number, pointer] : m_pointers)
        if (pointer->Touches())
            return pointer->event->position;
    return {};
}

void Input::Block(double realSeconds)
{
    // Pointer events are dropped while blocked, so a release would go missing; the gestures
    // therefore end now. A later call replaces the end time, even by an earlier one.
    m_blockedUntil = Clock::RealNow() + realSeconds;
    CancelAll();
}

bool Input::IsBlocked() const
{
    return Clock::RealNow() < m_blockedUntil - Clock::slack;
}

void Input::StartTyping(const Rect& screenArea)
{
    if (m_window)
        m_window->StartTextInput(screenArea);
}

void Input::StopTyping()
{
    if (m_window)
        m_window->StopTextInput();
}

// --- each frame

void Input::Run()
{
    m_wentDown = false;
    FollowScreen();
    for (const auto& [number, pointer] : m_pointers) {
        // Until here, a press that went down and up within one frame still counted as a touch.
        pointer->isNew = false;
        if (!IsBlocked())
            Follow(*pointer);
    }
    // The queue is emptied before anything is called, so what a handler queues waits for the next
    // frame and can't disturb the loops.
    const auto events = std::exchange(m_events, {});
    std::vector<const WindowEvent*> others;
    // Notices come first and even while input is blocked, so resizing or quitting is not lost.
    for (const WindowEvent& event : events)
        if (!HandleNotice(event))
            others.push_back(&event);
    // A handler may block the input, so this is asked again before each event.
    for (const WindowEvent* event : others)
        if (!IsBlocked())
            Guarded(nullptr, "input", [&] { Handle(*event); });
}

void Input::FollowWindow() const
{
    if (m_window)
        Screen::SetWindow(m_window->Width(), m_window->Height());
}

// Only what fills the screen reaches its corner, such as the dim layer behind a popup.
void Input::FollowScreen()
{
    // Stores the new count and compares the old one, so the hit test is made only after the lists
    // have changed.
    if (std::exchange(m_seenListChanges, m_world.ListChanges()) == m_world.ListChanges())
        return;
    const auto corner = TopmostAt({1, 1});
    const auto canvas = corner ? corner->GetAbove<Canvas>() : nullptr;
    // No canvas gives an empty token, so a front canvas that comes or goes counts as a change,
    // too.
    const Life front = canvas ? canvas->LifeToken() : Life();
    if (std::exchange(m_front, front) != front)
        IgnoreHastyPresses();
}

bool Input::HandleNotice(const WindowEvent& event)
{
    switch (event.kind) {
    case Kind::Minimised:
        CancelAll();
        m_world.OnBackground.Raise();
        return true;
    case Kind::Restored:
        m_world.OnReturn.Raise();
        return true;
    case Kind::Resized:
        FollowWindow();
        return true;
    case Kind::CloseRequested:
        Closing::Request();
        return true;
    case Kind::Quit:
        m_world.Quit();
        return true;
    case Kind::LowMemory:
        m_world.OnLowMemory.Raise();
        return true;
    case Kind::FocusGained:
        m_world.OnFocusGained.Raise();
        return true;
    default:
        return false;
    }
}

void Input::HandleKey(const WindowEvent& event)
{
    if (event.kind == Kind::KeyDown && !event.repeated)
        m_wentDown = true;
    if (event.kind == Kind::KeyDown && event.key == render::Key::Back) {
        if (!event.repeated)
            OnBack.Raise();
    } else if (event.kind != Kind::KeyUp) {
        // Key releases go nowhere. The field is looked up again below, because its OnKey may have
        // given up the selection, and then the same Enter reaches OnEnter.
        Tell(FocusedField(), &KeyReceiver::OnKey, event);
        const bool isEnter = event.kind == Kind::KeyDown && event.key == render::Key::Enter;
        // Enter has ended the typing, unless it must go on.
        if (isEnter && !event.repeated && !FocusedField() && TakesPresses())
            OnEnter.Raise();
    }
}

void Input::Handle(const WindowEvent& event)
{
    if (event.kind == Kind::KeyDown || event.kind == Kind::KeyUp || event.kind == Kind::Text ||
        event.kind == Kind::Composition)
        return HandleKey(event);
    if (event.kind == Kind::PointersLost)
        return CancelAll();

    auto& known = m_pointers[event.pointer];
    // The first event gives the position, so the first move has no jump from the origin in its
    // movement.
    if (!known) {
        known = std::make_unique<Pointer>();
        known->event->pointer = event.pointer;
        known->event->position = event.position;
    }
    Pointer& pointer = *known;
    const auto isDown = [](const auto& each) { return each.second->down; };
    switch (event.kind) {
    case Kind::PointerDown:
        // With single touch, a second finger is refused while one is down. It isn't marked as down
        // itself, so its moves and its release are ignored as well.
        if (m_severalTouches ? !pointer.down : std::ranges::none_of(m_pointers, isDown))
            Down(pointer, event);
        break;
    case Kind::PointerMove:
        if (pointer.down || !event.touch)
            Move(pointer, event.position);
        break;
    case Kind::PointerUp:
        if (pointer.down) {
            // A release elsewhere first moves the pointer there, so the hit and the drag are up to
            // date before Up uses them.
            if (pointer.event->position != event.position)
                Move(pointer, event.position);
            Up(pointer);
        }
        break;
    case Kind::PointerLeft:
        if (!pointer.down)
            Leave(pointer);
        break;
    case Kind::Wheel:
        pointer.event->position = event.position;
        pointer.event->wheel = event.wheel;
        FindHit(pointer);
        Tell(NearestWith<WheelReceiver>(pointer.event->hit), &WheelReceiver::OnWheel, pointer.event);
        break;
    default:
        break;
    }
}

void Input::Down(Pointer& pointer, const WindowEvent& news)
{
    if (news.touch)
        Leave(pointer); // The mouse may rest there.
    Follow(pointer);
    m_wentDown = true;
    pointer.down = pointer.isNew = true;
    const auto event = pointer.event;
    event->touch = news.touch;
    event->mayClick = true;
    event->movement = {};
    event->position = event->pressPosition = news.position;
    FindHit(pointer);

    const double time = Clock::RealNow() - news.age; // in a slow frame, a while ago
    const bool isQuick = time - std::exchange(pointer.pressTime, time) < doubleClickTime + Clock::slack;
    const auto receiver = PressReceiverOf(event->hit);
    const bool counts = TakesPressesAt(time) && (!receiver || CanvasGroup::Shows(*receiver));
    // Without a last tapped object, TakePress counts from 1 again.
    if (!isQuick || !counts)
        pointer.lastTapped = {};
    // A refused press restarts the wait: after a change at 0, presses at 0.3 and 0.6 are refused
    // and one at 1.1 counts. The pointer is down all the same, but with nothing pressed or
    // dragged, so its release clicks nothing.
    if (counts)
        TakePress(pointer);
    else
        IgnoreHastyPresses(); // until the player pauses
}

void Input::TakePress(Pointer& pointer)
{
    const auto event = pointer.event;
    const auto hit = event->hit;
    const auto control = NearestWith<Control>(hit);
    // A press beside any usable control clears the selection, which takes the keys from a field.
    Selection::Select(control && control->Get<Control>()->IsUsable() ? control : nullptr);

    pointer.dragged = NearestWith<DragReceiver>(hit);
    pointer.pressed = PressReceiverOf(hit);
    const auto tapped = NearestWith<PressReceiver, ClickReceiver>(hit);
    // The count carries over in the event that End copies: three quick taps on one card give 1, 2
    // and 3, while two cards of one table give 1 each.
    event->clickCount = tapped && tapped == pointer.lastTapped ? event->clickCount + 1 : 1;
    pointer.lastTapped = tapped;
    Tell(pointer.dragged, &DragReceiver::OnTouched, event);
    Tell(pointer.pressed, &PressReceiver::OnPointerDown, event);
}

void Input::Move(Pointer& pointer, Vector2 position)
{
    Follow(pointer);
    const auto event = pointer.event;
    event->movement = position - event->position;
    event->position = position;
    FindHit(pointer);
    if (!pointer.down || !pointer.dragged)
        return;
    // In a list, a slide of 20 on a button stays a click and one of 40 starts the drag. An object
    // that takes both the press and the drag needs just 10.
    const bool isOnButton = pointer.pressed && pointer.pressed != pointer.dragged;
    const float needed = isOnButton ? dragDistanceFromButton : dragDistance;
    // If nobody wants the drag, dragging stays false and the next move beyond the distance asks
    // again. On success OnBeginDrag and OnDrag follow in the same move.
    if (!event->dragging && (position - event->pressPosition).Length() >= needed)
        BeginDrag(pointer);
    if (event->dragging)
        Tell(pointer.dragged, &DragReceiver::OnDrag, event);
}

void Input::BeginDrag(Pointer& pointer)
{
    const auto event = pointer.event;
    const auto taker = DragTaker(pointer.dragged, pointer.pressed, *event);
    if (!taker)
        return;
    // These are set before the release below, so the button that loses its press sees that no
    // click will come.
    event->dragging = true;
    event->mayClick = false;
    pointer.dragged = taker;
    if (pointer.pressed != taker)
        Tell(std::exchange(pointer.pressed, {}), &ReleaseReceiver::OnPointerUp, event);
    Tell(taker, &DragReceiver::OnBeginDrag, event);
}

void Input::Up(Pointer& pointer)
{
    const auto event = pointer.event;
    const Vector2 screen = Screen::Size();
    if (!Rect{0, 0, screen.x, screen.y}.Contains(event->position))
        event->hit = {}; // The mouse has left the window.
    const auto pressed = std::exchange(pointer.pressed, {});
    // Looked up before OnPointerUp, whose handler may change the screen. A click needs press and
    // release on the same object, so one that just takes presses gets none.
    const auto clicked = NearestWith<ClickReceiver>(event->hit);
    Tell(pressed, &ReleaseReceiver::OnPointerUp, event);
    if (event->mayClick && pressed && pressed == clicked)
        Tell(pressed, &ClickReceiver::OnPointerClick, event);
    End(pointer);
}

// Interrupts the gesture. Its receivers see that it ends over nothing, so nothing is dropped anywhere.
void Input::Cancel(Pointer& pointer)
{
    pointer.isNew = false;
    // End puts a copy in place of the event. Handlers see the old one with an empty hit, and the
    // hit goes back into the copy.
    const auto hit = std::exchange(pointer.event->hit, {});
    End(pointer);
    pointer.event->hit = hit;
}

void Input::CancelAll()
{
    for (const auto& [number, pointer] : m_pointers)
        Cancel(*pointer);
}

// Ends the gesture in whatever state it is. The next gesture gets a new event object.
void Input::End(Pointer& pointer)
{
    const auto event = pointer.event;
    pointer.down = false;
    // Up has already reported the release; a press that is still stored here comes from Cancel.
    Tell(std::exchange(pointer.pressed, {}), &ReleaseReceiver::OnPointerUp, event);
    const auto dragged = std::exchange(pointer.dragged, {});
    if (event->dragging)
        Tell(dragged, &DragReceiver::OnEndDrag, event);
    event->dragging = false;
    if (event->touch)
        Leave(pointer);
    // A handler may keep the old event; later changes go to the copy, which retains position and
    // click count.
    pointer.event = std::make_shared<PointerEvent>(*event);
}

void Input::FindHit(Pointer& pointer)
{
    pointer.present = true;
    // Noted before Hover calls its receivers, so a change they make leads to another hit test in
    // the next frame.
    pointer.seenChanges = m_world.Changes();
    Hover(pointer, TopmostAt(pointer.event->position));
}

// Objects can also appear and disappear under a pointer that does not move.
void Input::Follow(Pointer& pointer)
{
    if (pointer.present && pointer.seenChanges != m_world.Changes())
        FindHit(pointer);
}

void Input::Leave(Pointer& pointer)
{
    pointer.present = false;
    Hover(pointer, {});
}

void Input::Hover(Pointer& pointer, const Ref<SceneObject>& object)
{
    const auto event = pointer.event;
    event->hit = object;
    // Walks the parents beside the stored list, and both must end together. A changed ancestor
    // makes a difference even if the innermost object is the same.
    const auto isSame = [&] {
        auto each = object;
        for (const auto& known : pointer.hovered) {
            if (!each || each != known)
                return false;
            each = each->Parent();
        }
        return !each;
    };
    if (isSame())
        return;
    std::vector<Ref<SceneObject>> now;
    for (auto each = object; each; each = each->Parent())
        now.push_back(each);
    // Stored before the calls, so a hit test made by a handler compares with the new list. From
    // one button to its neighbour in a panel, the first gets the exit and the second the enter;
    // the panel gets neither.
    const auto before = std::exchange(pointer.hovered, now);
    const auto isIn = [](const auto& list, const auto& each) {
        return std::ranges::find(list, each) != list.end();
    };
    for (const auto& each : before)
        if (each && !isIn(now, each))
            Tell(each, &HoverReceiver::OnPointerExit, event);
    for (const auto& each : now)
        if (!isIn(before, each))
            Tell(each, &HoverReceiver::OnPointerEnter, event);
}

}
