#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/motion/Pace.h"
#include "engine/motion/Value.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <vector>

// Changes over time, in one small vocabulary:
//
//     motion::Move(card, place, 0.22).Ease(Ease::InOutSine).Then(this, &Hand::Landed);
//     motion::Move(card, place, "card-to-hand");
//     motion::Fade(glow, 0.7, 1.6).Ease(Ease::InOutSine).BackAndForth();
//     co_await motion::Scale(panel, 1, 0.5).From(0).Ease(Ease::OutBack);
//
// A change begins with its statement, or after its delay, at the value that it finds there. It runs
// on while its target is hidden, and ends without a word when the target is destroyed. Of two
// changes of one property the one begun later decides.
namespace engine::motion {

class Sequence;
class Timeline;
struct Change;

// Callables without an owner are welcome too.
template <class... Args, class First, class... Rest>
void AddHandler(Event<Args...>& event, First&& first, Rest&&... rest)
{
    if constexpr (sizeof...(Rest) == 0 && std::is_class_v<std::decay_t<First>>)
        event.Add(nullptr, std::forward<First>(first));
    else
        event.Add(std::forward<First>(first), std::forward<Rest>(rest)...);
}

// A change that runs, or has run. Letting go of it changes nothing.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<Timeline> timeline) : m_timeline(std::move(timeline)) {}

    bool IsRunning() const; // or still waits for its delay
    void Stop();            // leaves everything where it stands and calls nobody
    void Finish();          // jumps to the end, with all calls that were still to come
    WaitAwaiter AwaitIn(RoutineFrame& frame) const;

private:
    std::shared_ptr<Timeline> m_timeline;
};

// A change as it is being described. It begins at the end of the statement, unless a sequence takes
// it. To keep hold of it write `Tween fade = motion::Fade(...)`, not `auto`.
class TweenPlan {
public:
    explicit TweenPlan(Change change);
    TweenPlan(TweenPlan&&) = default;
    ~TweenPlan();

    // Without this one it is that of the pace, or OutQuad.
    TweenPlan&& Ease(const Easing& ease) &&;
    // The target stands there at once, also while a delay passes.
    TweenPlan&& From(const Value& start) &&;
    // The goal is a difference. Several such changes add up.
    TweenPlan&& Relative() &&;
    TweenPlan&& Delay(double seconds) &&;
    TweenPlan&& InRealTime(bool real = true) &&;
    TweenPlan&& Loop() &&; // from the start again, until it is stopped
    TweenPlan&& BackAndForth() &&;
    // Once, after the last step: an owner and its operation or a callable, as for any event.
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

// What is changed: an object, or one of its components.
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

// Places: below the parent, on the screen, and from the anchors.
TweenPlan Move(const Target& target, Vector3 place, const Pace& pace);
TweenPlan Move(const Target& target, Axis axis, float place, const Pace& pace);
TweenPlan MoveInWorld(const Target& target, Vector3 place, const Pace& pace);
TweenPlan MoveInWorld(const Target& target, Axis axis, float place, const Pace& pace);
TweenPlan MoveAnchored(const Target& target, Vector2 place, const Pace& pace);
TweenPlan MoveAnchored(const Target& target, Axis axis, float place, const Pace& pace);

// Degrees, the short way round; relative ones as far as they say. One number turns in the plane.
TweenPlan Turn(const Target& target, Vector3 degrees, const Pace& pace);
TweenPlan Turn(const Target& target, float degrees, const Pace& pace);
TweenPlan Scale(const Target& target, Vector3 scale, const Pace& pace);
TweenPlan Scale(const Target& target, float scale, const Pace& pace);
TweenPlan Scale(const Target& target, Axis axis, float scale, const Pace& pace);
TweenPlan Resize(const Target& target, Vector2 size, const Pace& pace);
TweenPlan Resize(const Target& target, Axis axis, float size, const Pace& pace);

// The looks of a component, or of one beside it: of its canvas group rather than of a picture.
TweenPlan Fade(const Target& target, float alpha, const Pace& pace);
TweenPlan Tint(const Target& target, Colour colour, const Pace& pace);
TweenPlan Fill(const Target& target, float amount, const Pace& pace);
// 0 to 1, where 1 is the top. Without an axis up and down.
TweenPlan Scroll(const Target& target, float position, const Pace& pace);
TweenPlan Scroll(const Target& target, Axis axis, float position, const Pace& pace);

// A number of the owner's own, with a call for each step.
TweenPlan Count(const Owner* owner, double from, double to, const Pace& pace,
                std::function<void(double)> step);

// Swings out by an amount and ends where it began. No vibrations are one swell; elasticity, 0 to
// 1, says how far it swings to the other side.
TweenPlan PunchScale(const Target& target, Vector3 amount, const Pace& pace, int vibrations = 10,
                     float elasticity = 1);
TweenPlan PunchScale(const Target& target, float amount, const Pace& pace, int vibrations = 10,
                     float elasticity = 1);
TweenPlan PunchTurn(const Target& target, Vector3 degrees, const Pace& pace, int vibrations = 10,
                    float elasticity = 1);
TweenPlan PunchTurn(const Target& target, float degrees, const Pace& pace, int vibrations = 10,
                    float elasticity = 1);

enum class Course {
    Straight,
    Smooth, // through the points
    Bezier  // points in threes: two handles, then the place to reach
};
// From the present place through world points, at one pace over the whole length.
TweenPlan Follow(const Target& target, std::vector<Vector3> points, const Pace& pace,
                 Course course = Course::Smooth);

// Like Stop, for all changes of an object, a component or an owner, or for every one there is.
void StopAllOf(const Owner* target);
void StopAll();

// What new changes run by unless they say otherwise.
void UseRealTime(bool real);

}
