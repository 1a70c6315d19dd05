#pragma once

#include "engine/motion/Tween.h"

namespace engine::motion {

// Tweens, pauses and calls on one timeline. It ends silently with its owner. It can be replayed for as long
// as a Sequence object refers to it.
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

    Sequence& Append(TweenPlan&& change);            // after everything added so far
    Sequence& Join(TweenPlan&& change);              // together with the previous tween
    Sequence& Insert(double at, TweenPlan&& change); // at the given time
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
    // Calls the handler every frame with the elapsed fraction, 0 to 1.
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

    // Eases the whole timeline, on top of the easing of its tweens. The default is linear.
    Sequence& Ease(const Easing& ease);
    Sequence& Delay(double seconds);
    Sequence& Loop();
    Sequence& BackAndForth();
    double Length() const;

    Sequence& Play(); // resumes after Hold, or starts again if it has ended
    void Hold();
    void Rewind(); // returns to the start and pauses there
    void Restart();
    void Stop();
    void Finish();
    bool IsRunning() const;
    WaitAwaiter AwaitIn(RoutineFrame& frame) const;

private:
    Event<>& NewCall(double at);
    Event<double>& Stepped();
    Event<>& Done();
    Timeline& Own(); // for editing; throws while it is running

    std::shared_ptr<Timeline> m_timeline;
    double m_previous = 0; // the start time of the tween added last
};

}
