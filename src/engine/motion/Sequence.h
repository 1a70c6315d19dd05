#pragma once

#include "engine/motion/Tween.h"

namespace engine::motion {

// Changes, pauses and calls on one line of time. It belongs to whoever made it and ends silently
// with it; as long as somebody holds it, it can be played again.
//
//     motion::Sequence(this)
//         .Append(motion::Scale(star, 1.2f, 0.2))
//         .Join(motion::Fade(glow, 1, 0.2))
//         .Pause(0.5)
//         .Call(this, &Overlay::CountUp)
//         .Play();
class Sequence {
public:
    Sequence() = default;
    explicit Sequence(const Owner* owner);

    Sequence& Append(TweenPlan&& change);            // after all that stands there
    Sequence& Join(TweenPlan&& change);              // with the one added before
    Sequence& Insert(double at, TweenPlan&& change); // at a time of its own
    Sequence& Pause(double seconds);
    template <class... Handler>
    Sequence& Call(Handler&&... handler)
    {
        return CallAt(Length(), std::forward<Handler>(handler)...);
    }
    template <class... Handler>
    Sequence& CallAt(double at, Handler&&... handler)
    {
        AddHandler(NewCall(at), std::forward<Handler>(handler)...);
        return *this;
    }
    // With the part of the time that has passed, 0 to 1.
    template <class... Handler>
    Sequence& EachStep(Handler&&... handler)
    {
        AddHandler(Stepped(), std::forward<Handler>(handler)...);
        return *this;
    }
    template <class... Handler>
    Sequence& Then(Handler&&... handler)
    {
        AddHandler(Done(), std::forward<Handler>(handler)...);
        return *this;
    }

    // Bends the whole line of time, over the eases of its parts. Without it time runs evenly.
    Sequence& Ease(const Easing& ease);
    Sequence& Delay(double seconds);
    Sequence& InRealTime(bool real = true);
    Sequence& Loop();
    Sequence& BackAndForth();
    double Length() const;

    Sequence& Play(); // goes on where it was held; from the start if it has ended
    void Hold();
    void Rewind(); // puts everything back to the start and holds there
    void Restart();
    void Stop();
    void Finish();
    bool IsRunning() const;
    WaitAwaiter AwaitIn(RoutineFrame& frame) const;

private:
    Event<>& NewCall(double at);
    Event<double>& Stepped();
    Event<>& Done();
    Timeline& Own(); // for changes to it: a running one takes none

    std::shared_ptr<Timeline> m_timeline;
    double m_previous = 0; // where the change added last begins
};

}
