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

// A point of the screen, or the middle of an object.
struct Spot {
    Spot(Vector2 screen) : screen(screen) {}
    Spot(const SceneObject* object);
    Spot(const Ref<SceneObject>& object) : Spot(&*object) {}

    Vector2 screen; // in canvas units, from the lower left corner
};

// What the player does: pointers, keys and letters, handed on to the scene in the first part of a
// frame. Tests and guides act through it too, on the same road as the window.
class Input : public Owner {
public:
    // The screen takes the shape of the window, if there is one, and follows it.
    explicit Input(World& world, render::Window* window = nullptr);
    ~Input() override;
    static Ref<Input> Instance();

    // What the window reports. It is heard in the next frame, as all that follows.
    void Take(std::span<const render::WindowEvent> events);
    void Press(const Spot& spot, int finger = 0);
    void MoveTo(const Spot& spot, int finger = 0);
    void Release(int finger = 0);
    void Click(const Spot& spot);
    void Drag(const Spot& from, const Spot& to);
    void TurnWheel(const Spot& spot, Vector2 notches);
    void Type(std::string letters);
    void PressKey(render::Key key, bool shift = false);

    int TouchCount() const;                      // a pressed mouse is one too
    Vector2 FirstTouch() const;                  // (0, 0) without one
    bool WentDown() const { return m_wentDown; } // a key or a touch, in this frame
    void AllowSeveralTouches(bool allowed) { m_severalTouches = allowed; }

    // For so long nothing is heard. What is pressed is let go of, without a click.
    void Block(double realSeconds);
    void Unblock() { m_blockedUntil = 0; }
    bool IsBlocked() const;

    // Escape, or the device's own back key. It is no stack: all handlers run, the oldest first.
    Event<> OnBack;

    // For fields: letters arrive only while somebody types, and an on-screen keyboard keeps off the
    // area.
    void StartTyping(const Rect& screenArea);
    void StopTyping();

private:
    struct Pointer;

    void Point(render::WindowEvent::Kind kind, int finger, Vector2 position);
    void Run();
    void FollowWindow() const;
    bool HandleNotice(const render::WindowEvent& event);
    void Handle(const render::WindowEvent& event);
    void HandleKey(const render::WindowEvent& event);

    void Down(Pointer& pointer, const render::WindowEvent& news);
    void Move(Pointer& pointer, Vector2 position);
    void Up(Pointer& pointer);
    void Cancel(Pointer& pointer);
    void FindHit(Pointer& pointer);
    void Leave(Pointer& pointer);
    void Hover(Pointer& pointer, const Ref<SceneObject>& object);

    World& m_world;
    render::Window* m_window;
    std::vector<render::WindowEvent> m_events;
    std::map<int, std::unique_ptr<Pointer>> m_pointers;
    double m_blockedUntil = 0;
    bool m_severalTouches = true;
    bool m_wentDown = false;
};

}
