#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Timing.h"
#include "engine/motion/Value.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <vector>

// Tweens animate a property over time:
//
//     motion::Move(card, place, 0.22).Ease(Ease::InOutSine).Then(this, &Hand::Landed);
//     motion::Move(card, place, "card-to-hand");
//     motion::Fade(glow, 0.7, 1.6).Ease(Ease::InOutSine).BackAndForth();
//     co_await motion::Scale(panel, 1, 0.5).From(0).Ease(Ease::OutBack);
//
// A tween starts at the end of its statement, or after its delay, from the value that the property has
// then. It keeps running while its target is hidden and ends silently when the target is destroyed. When a
// tween begins, it replaces the one that runs on the same property: that one changes nothing any more, and
// only its calls still come. Relative tweens add up with all others.
namespace engine::motion {

class Sequence;
class Timeline;
struct Change;

// Adds a handler to the event, and also accepts a callable without an owner.
template <class... Args, class First, class... Rest>
void AddHandler(Event<Args...>& event, First&& first, Rest&&... rest)
{
    if constexpr (sizeof...(Rest) == 0 && std::is_class_v<std::decay_t<First>>)
        event.Add(nullptr, std::forward<First>(first));
    else
        event.Add(std::forward<First>(first), std::forward<Rest>(rest)...);
}

// A handle to a tween that runs or has run. Dropping the handle does not stop the tween.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<Timeline> timeline) : m_timeline(std::move(timeline)) {}

    bool IsRunning() const; // or still waits for its delay
    void Stop();            // keeps the current value and makes no further call
    void Finish();          // jumps to the end, with all calls that were still to come
    WaitAwaiter AwaitIn(RoutineFrame& frame) const;

private:
    std::shared_ptr<Timeline> m_timeline;
};

// A tween that is being configured. It starts at the end of the statement unless a sequence takes it. To
// keep a handle, write `Tween fade = motion::Fade(...)`, not `auto`.
class TweenPlan {
public:
    explicit TweenPlan(Change change);
    TweenPlan(TweenPlan&&) = default;
    ~TweenPlan();

    // The default is the easing of the named time, or OutQuad.
    TweenPlan&& Ease(const Easing& ease) &&;
    // Sets the start value at once, even while a delay is pending.
    TweenPlan&& From(const Value& start) &&;
    // Treats the goal as an offset. Relative tweens add up.
    TweenPlan&& Relative() &&;
    TweenPlan&& Delay(double seconds) &&;
    TweenPlan&& Loop() &&; // from the start again, until it is stopped
    TweenPlan&& BackAndForth() &&;
    // Calls the handler once, after the last step. It takes the same forms as an event handler.
    template <class... Handler>
    TweenPlan&& Then(Handler&&... handler) &&
    {
        AddHandler(Done(), std::forward<Handler>(handler)...);
        return std::move(*this);
    }

    Tween Start() const;
    operator Tween() const { return Start(); }
    WaitAwaiter AwaitIn(RoutineFrame& frame) const { return Start().AwaitIn(frame); }

private:
    friend class Sequence;

    Event<>& Done() const;

    mutable std::shared_ptr<Timeline> m_timeline; // until it has started
};

// The target of a tween: an object or one of its components.
class Target {
public:
    template <class T>
    Target(const Ref<T>& target)
    {
        if (!target)
            return;
        if constexpr (std::is_same_v<T, SceneObject>)
            object = target;
        else if ((component = target.template As<Component>()))
            object = component->Object();
    }
    template <class T>
    Target(T* target) : Target(Ref<T>(target))
    {
    }

    Ref<SceneObject> object;
    Ref<Component> component;
};

enum class Axis { X, Y, Z };

// These move in the parent's space, in world space, and relative to the anchors.
TweenPlan Move(const Target& target, Vector3 place, const Timing& timing);
TweenPlan Move(const Target& target, Axis axis, float place, const Timing& timing);
TweenPlan MoveInWorld(const Target& target, Vector3 place, const Timing& timing);
TweenPlan MoveInWorld(const Target& target, Axis axis, float place, const Timing& timing);
TweenPlan MoveAnchored(const Target& target, Vector2 place, const Timing& timing);
TweenPlan MoveAnchored(const Target& target, Axis axis, float place, const Timing& timing);

// Rotations are in degrees and take the shorter direction unless they are relative. A single number rotates
// about z.
TweenPlan Rotate(const Target& target, Vector3 degrees, const Timing& timing);
TweenPlan Rotate(const Target& target, float degrees, const Timing& timing);
TweenPlan Scale(const Target& target, Vector3 scale, const Timing& timing);
TweenPlan Scale(const Target& target, float scale, const Timing& timing);
TweenPlan Scale(const Target& target, Axis axis, float scale, const Timing& timing);
TweenPlan Resize(const Target& target, Vector2 size, const Timing& timing);
TweenPlan Resize(const Target& target, Axis axis, float size, const Timing& timing);

// These change the given component or another one on its object. Fade prefers a canvas group to an image.
TweenPlan Fade(const Target& target, float alpha, const Timing& timing);
TweenPlan Tint(const Target& target, Colour colour, const Timing& timing);
TweenPlan Fill(const Target& target, float amount, const Timing& timing);
// The position ranges from 0 to 1, where 1 is the top. The default axis is vertical.
TweenPlan Scroll(const Target& target, float position, const Timing& timing);
TweenPlan Scroll(const Target& target, Axis axis, float position, const Timing& timing);

// Animates a plain number and passes it to `step` every frame.
TweenPlan Count(const Owner* owner, double from, double to, const Timing& timing,
                std::function<void(double)> step);

// Oscillates by an amount and ends at the start value. With 0 vibrations it swells once. Elasticity, 0 to
// 1, is how far it swings to the opposite side.
TweenPlan PunchScale(const Target& target, Vector3 amount, const Timing& timing, int vibrations = 10,
                     float elasticity = 1);
TweenPlan PunchScale(const Target& target, float amount, const Timing& timing, int vibrations = 10,
                     float elasticity = 1);
TweenPlan PunchTurn(const Target& target, Vector3 degrees, const Timing& timing, int vibrations = 10,
                    float elasticity = 1);
TweenPlan PunchTurn(const Target& target, float degrees, const Timing& timing, int vibrations = 10,
                    float elasticity = 1);

enum class Course {
    Straight,
    Smooth, // through the points
    Bezier  // points in threes: two control points, then the end point
};
// Moves from the current position through world points, at constant speed.
TweenPlan Follow(const Target& target, std::vector<Vector3> points, const Timing& timing,
                 Course course = Course::Smooth);

// Stops all tweens of an object, a component or an owner. StopAll stops every tween that is not below a
// KeepTweens component.
void StopAllOf(const Owner* target);
void StopAll();

// Chooses the clock of new tweens that do not set their own.
void UseRealTime(bool real);

}
