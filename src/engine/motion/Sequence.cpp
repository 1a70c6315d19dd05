/*
 * Builds one timeline out of tween plans, pauses and calls, and then controls it. Edits go through
 * Own, which throws if there is no timeline or if it is running, while the playback commands do
 * nothing without a timeline. Insert moves the change of a plan onto this timeline; Append and
 * Join only choose the time.
 */
#include "engine/motion/Sequence.h"

#include "engine/motion/Timeline.h"

namespace engine::motion {

Sequence::Sequence(const Owner* owner) : m_timeline(std::make_shared<Timeline>(owner)) {}

Timeline& Sequence::Own()
{
    if (!m_timeline)
        throw ArgumentError("a sequence needs an owner");
    if (m_timeline->IsRunning())
        throw ArgumentError("a running sequence takes no changes");
    return *m_timeline;
}

Sequence& Sequence::Append(TweenPlan&& change)
{
    return Insert(Length(), std::move(change));
}

Sequence& Sequence::Join(TweenPlan&& change)
{
    return Insert(m_previous, std::move(change));
}

Sequence& Sequence::Insert(double at, TweenPlan&& plan)
{
    Timeline& timeline = Own();
    // Emptying the plan keeps its destructor from starting the tween by itself.
    const auto part = std::exchange(plan.m_timeline, nullptr);
    if (part->repeat != Timeline::Repeat::Never)
        throw ArgumentError("a part of a sequence cannot be endless");
    Change& change = part->changes.front();
    // The delay of the plan moves the change: inserted at 2 with a delay of 0.5 and a duration of
    // 1, it runs from 2.5 to 3.5, and its Done is raised at 3.5.
    change.begin = at + part->delay;
    const double end = change.begin + change.duration;
    timeline.Add(std::move(change));
    if (!part->Done.IsEmpty())
        timeline.AddCall(end) = part->Done;
    // This is the time before the delay, so a Join after that example starts at 2.
    m_previous = at;
    return *this;
}

Sequence& Sequence::Pause(double seconds)
{
    // Only the length grows. The next Append starts later, but Join still goes back to the
    // previous tween.
    Own().length += seconds;
    return *this;
}

Event<>& Sequence::NewCall(double at)
{
    return Own().AddCall(at);
}
Event<double>& Sequence::Stepped()
{
    return Own().Stepped;
}
Event<>& Sequence::Done()
{
    return Own().Done;
}

Sequence& Sequence::Ease(const Easing& ease)
{
    Own().ease = ease;
    return *this;
}
Sequence& Sequence::Delay(double seconds)
{
    Own().delay = seconds;
    return *this;
}
Sequence& Sequence::Loop()
{
    Own().repeat = Timeline::Repeat::FromStart;
    return *this;
}
Sequence& Sequence::BackAndForth()
{
    Own().repeat = Timeline::Repeat::BackAndForth;
    return *this;
}
double Sequence::Length() const
{
    return m_timeline ? m_timeline->length : 0;
}

Sequence& Sequence::Play()
{
    if (m_timeline)
        m_timeline->Play();
    return *this;
}
void Sequence::Hold()
{
    if (m_timeline)
        m_timeline->Hold();
}
void Sequence::Rewind()
{
    if (m_timeline)
        m_timeline->Rewind();
}
void Sequence::Restart()
{
    Rewind();
    Play();
}
void Sequence::Stop()
{
    if (m_timeline)
        m_timeline->Stop();
}
void Sequence::Finish()
{
    if (m_timeline)
        m_timeline->Finish();
}
bool Sequence::IsRunning() const
{
    return m_timeline && m_timeline->IsRunning();
}
WaitAwaiter Sequence::AwaitIn(RoutineFrame& frame) const
{
    return Tween(m_timeline).AwaitIn(frame);
}

}
