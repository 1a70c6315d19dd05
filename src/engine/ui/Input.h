#pragma once

#include "engine/core/Event.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneObject.h"

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {
class World;
}

namespace engine::ui {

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

    // For a moment after something that fills the screen has come or gone, no press counts, nor does Enter.
    // It would be the second half of a double-click, or meant for what lay there before. Call this where
    // something smaller appears in a place where the player may still be clicking. Whoever goes on clicking
    // has to pause first.
    static void IgnoreHastyPresses();
    bool TakesPresses();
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
    bool TakesPressesAt(double time) const;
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
    void FindHit(Pointer& pointer);
    void Follow(Pointer& pointer);
    void Leave(Pointer& pointer);
    void Hover(Pointer& pointer, const Ref<SceneObject>& object);

    World& m_world;
    render::Window* m_window;
    std::vector<render::WindowEvent> m_events;
    std::map<int, std::unique_ptr<Pointer>> m_pointers;
    double m_blockedUntil = 0;
    uint64_t m_seenListChanges = 0;
    Life m_front;                  // of the canvas that fills the screen in front of all others
    double m_screenChanged = -1e9; // in real seconds
    bool m_severalTouches = true;
    bool m_wentDown = false;
};

}
