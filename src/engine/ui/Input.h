#pragma once

#include "engine/core/Event.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Hand.h"

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {
class World;
}

namespace engine::ui {

class Canvas;

// A point on the screen, or the centre of an object.
struct Spot {
    Spot(Vector2 screen) : screen(screen) {}
    Spot(const SceneObject* object);
    Spot(const Ref<SceneObject>& object) : Spot(&*object) {}

    Vector2 screen; // in canvas units, from the lower left corner
};

// Dispatches pointer, key and text events to the scene, in the first phase of a frame. Tests and tutorials
// simulate input through it, on the same path as the window's events.
class Input : public Owner {
public:
    // If there is a window, the screen follows its size.
    explicit Input(World& world, render::Window* window = nullptr);
    ~Input() override;
    static Ref<Input> Instance();

    // The longest time between two presses of a double click, in seconds, as on most desktops.
    static constexpr double doubleClickTime = 0.5;

    // Queues the window's events. They are dispatched in the next frame, like the simulated input below.
    void Take(std::span<const render::WindowEvent> events);
    void Press(const Spot& spot, int finger = 0);
    void MoveTo(const Spot& spot, int finger = 0);
    void Release(int finger = 0);
    void Click(const Spot& spot);
    void Drag(const Spot& from, const Spot& to);
    void TurnWheel(const Spot& spot, Vector2 notches);
    void Type(std::string letters);
    void PressKey(render::Key key, bool shift = false);

    // Call this when the same buttons ask something new: a click that was on its way does not answer it.
    void Renew();
    // Call this when the screen takes input again: a click that hurried it presses nothing.
    void RenewScreen();
    // Returns whether a click of the mouse there would be meant for what the player sees there (Hand).
    bool WouldMean(const Spot& spot) const;
    // Returns whether a key that is pressed now is meant for this button, which it could not press before
    // that time.
    bool PressByKey(const Ref<SceneObject>& button, double inReachSince = Hand::always);
    // The mouse counts while it is pressed. A tap that is over within a frame counts in that frame.
    int TouchCount() const;
    Vector2 FirstTouch() const;                  // (0, 0) without one
    bool WentDown() const { return m_wentDown; } // a key or a touch, in this frame
    void AllowSeveralTouches(bool allowed) { m_severalTouches = allowed; }

    // Ignores all input for this time. Anything that is pressed is released without a click.
    void Block(double realSeconds);
    void Unblock() { m_blockedUntil = 0; }
    bool IsBlocked() const;

    // Raised by Escape, or the device's own back key. All handlers run, the oldest first.
    Event<> OnBack;
    // Raised by Enter, unless the selected object takes keys, as an input field does.
    Event<> OnEnter;

    // For input fields: text events arrive only while typing is on, and an on-screen keyboard avoids the
    // area.
    void StartTyping(const Rect& screenArea);
    void StopTyping();

private:
    struct Pointer;

    void Point(render::WindowEvent::Kind kind, int finger, Vector2 position);
    void Run();
    void FollowWindow() const;
    void FollowScreen();
    bool HandleNotice(const render::WindowEvent& event);
    void Handle(const render::WindowEvent& event);
    void HandleKey(const render::WindowEvent& event);

    void Down(Pointer& pointer, const render::WindowEvent& news);
    void Move(Pointer& pointer, Vector2 position);
    void TakePress(Pointer& pointer);
    void BeginDrag(Pointer& pointer);
    void Up(Pointer& pointer);
    void Cancel(Pointer& pointer);
    void CancelAll();
    void End(Pointer& pointer);
    void FindHit(Pointer& pointer, bool hasMoved = true);
    void Follow(Pointer& pointer);
    void Leave(Pointer& pointer);
    void Hover(Pointer& pointer, const Ref<SceneObject>& object);

    World& m_world;
    render::Window* m_window;
    std::vector<render::WindowEvent> m_events;
    std::map<int, std::unique_ptr<Pointer>> m_pointers;
    Hand m_keys;
    double m_blockedUntil = 0;
    uint64_t m_seenListChanges = 0;
    Ref<Canvas> m_front;        // of all that fills the screen
    double m_frontSince = -1e9; // when it came there by itself
    double m_lastDeed = -1e9;   // when a key went down, or something took a press
    double m_eventTime = 0; // of the event that is being handled; in a slow frame, Clock::RealNow is later
    bool m_severalTouches = true;
    bool m_wentDown = false;
};

}
