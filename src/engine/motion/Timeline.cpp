/*
 * Moves property changes and calls along a common time axis, forwards or backwards. In each frame
 * Step advances the time and GoTo turns it into an eased position, makes the calls that are due
 * and has Seek write the changes. A change that begins asks the Runner to take its property from
 * older timelines. Callbacks may give commands in the middle of this, so each command increases
 * m_turn, and GoTo and Seek stop when it is no longer the number they began with.
 */
#include "engine/motion/Timeline.h"

#include "engine/core/Clock.h"
#include "engine/motion/Runner.h"

namespace engine::motion {

// --- Change

bool Change::Begins(double time)
{
    return time - begin >= -Clock::slack && !std::exchange(m_hasBegun, true);
}

// Relative changes add up with all others.
void Change::YieldTo(const Change& newer)
{
    if (m_hasBegun && !isRelative && holder == newer.holder && property == newer.property)
        m_yielded |= newer.parts;
}

void Change::Restore()
{
    // m_part and m_start are kept, so that a replay can write the first start value back and begin
    // from it again.
    m_hasBegun = false;
    m_yielded = 0;
}

void Change::Write(const Value& value) const
{
    // If a newer tween has taken X from a change of all parts, 15 & ~1 leaves 14, and X is written
    // back as it reads now.
    const unsigned own = parts & ~m_yielded;
    if (own == All)
        return write(value);
    if (own == 0)
        return;
    const Value now = read();
    write({own & X ? value.x : now.x, own & Y ? value.y : now.y, own & Z ? value.z : now.z,
           own & W ? value.w : now.w});
}

void Change::Seek(double time)
{
    if (!write)
        return;
    const double passed = time - begin;
    const bool early = passed < -Clock::slack;
    const bool begins = m_part < 0;
    if (early && begins)
        return;
    if (begins)
        m_start = from ? *from : read();
    // The end is tested before the division, so a duration of 0 gives 1. With begin 2 and duration
    // 4, time 3 gives 0.25.
    const double part = early ? 0 : duration - passed <= Clock::slack ? 1 : std::max(passed / duration, 0.0);
    // A finished change writes nothing more, which leaves the property to other code.
    if (part == m_part)
        return;
    m_part = part;

    const double progress = ease(part);
    if (isRelative) {
        // Keep what other code has changed since the last write.
        if (!begins)
            m_start = m_start + (read() - m_written);
        // With a goal of 10 and a start of 0, half way writes 5. If other code then sets 8, the
        // start becomes 3 and the end 13.
        Write(m_start + (way ? way({}, progress) : goal * progress));
        m_written = read();
    } else if (way) {
        Write(way(m_start, progress));
    } else if (progress == 1) {
        Write(goal);
    } else {
        Value distance = goal - m_start;
        if (isTurn) {
            // From 350 to 10 degrees, the distance of -340 becomes 20. The turn goes up through
            // 360, and the last write sets 10, not 370.
            for (double* degrees : {&distance.x, &distance.y, &distance.z})
                *degrees = std::remainder(*degrees, 360);
        }
        Write(m_start + distance * progress);
    }
}

// --- Timeline

Timeline::Timeline(const Owner* owner, const Owner* object)
    : inRealTime(Runner::Current().inRealTime),
      m_owner(owner),
      m_object(object),
      m_life(owner ? owner->LifeToken() : Life())
{
}

void Timeline::Add(Change change)
{
    length = std::max(length, change.begin + change.duration);
    const auto place = std::ranges::upper_bound(changes, change.begin, {}, &Change::begin);
    changes.insert(place, std::move(change));
}

Event<>& Timeline::AddCall(double time)
{
    length = std::max(length, time);
    const auto place = std::ranges::upper_bound(calls, time, {}, &Call::time);
    // The reference points into the vector and holds only until another call is added.
    return calls.insert(place, Call{time, {}})->Event;
}

double Timeline::Now() const
{
    return inRealTime ? Clock::RealNow() : Clock::Now();
}

void Timeline::Play()
{
    if (IsRunning() || !m_life.IsAlive())
        return;
    ++m_turn;
    if (m_state != State::Held)
        GoToStart();
    m_state = State::Running;
    // Time that passed while the timeline was held must not count.
    m_clock = Now();
    if (!std::exchange(m_listed, true))
        Runner::Current().Add(shared_from_this());
    // Shows the first values at once. Calls wait for the next Step, even those at time 0.
    if (m_time >= 0)
        Seek(std::max(m_position, 0.0));
}

void Timeline::Hold()
{
    if (IsRunning())
        m_state = State::Held;
    ++m_turn;
}

void Timeline::Rewind()
{
    const auto self = shared_from_this();
    ++m_turn;
    m_state = State::Held;
    GoToStart();
}

void Timeline::Stop()
{
    ++m_turn;
    m_state = State::Ended;
}

void Timeline::Finish()
{
    const auto self = shared_from_this();
    if (m_state != State::Running && m_state != State::Held)
        return;
    ++m_turn;
    if (GoTo(length))
        End();
}

void Timeline::End()
{
    // The state changes before the event, so that a Done handler can play the timeline again.
    Stop();
    Done.Raise();
}

void Timeline::GoToStart()
{
    // This comes before Seek, so that parts that were yielded get their start values back too.
    std::ranges::for_each(changes, &Change::Restore);
    Seek(-1);
    m_time = -delay;
    m_callsMade = 0;
    m_backwards = false;
}

bool Timeline::BeginsNow() const
{
    return m_time < -Clock::slack && m_time + Now() - m_clock >= -Clock::slack;
}

void Timeline::Step()
{
    const double now = Now();
    m_time += now - std::exchange(m_clock, now);
    if (m_time < -Clock::slack)
        return;
    const bool passEnds = m_time >= length - Clock::slack;
    if (!GoTo(passEnds ? length : m_time) || !passEnds)
        return;
    if (repeat == Repeat::Never)
        return End();
    // The surplus carries over: 2.3 in a pass of 2 seconds continues at 0.3. Passes that one long
    // frame skips entirely make no calls.
    m_time = length > 0 ? std::fmod(std::max(m_time - length, 0.0), length) : 0;
    m_callsMade = 0;
    if (repeat == Repeat::BackAndForth)
        m_backwards = !m_backwards;
    else
        Seek(-1);
    GoTo(m_time);
}

// Makes each call once per pass, with all properties at their values for its time. Returns false if a call
// has given the timeline a command or destroyed its owner.
bool Timeline::GoTo(double time)
{
    const int turn = m_turn;
    const auto goesOn = [&] { return m_turn == turn && m_life.IsAlive(); };
    // Backwards, 0.5 in a pass of 2 seconds counts as 1.5, which is 0.75 before easing.
    const double part = length > 0 ? ease((m_backwards ? length - time : time) / length) : 1;
    const double goal = part * length;
    while (m_callsMade < calls.size()) {
        const Call& call = calls[m_backwards ? calls.size() - 1 - m_callsMade : m_callsMade];
        if (m_backwards ? goal > call.time + Clock::slack : goal < call.time - Clock::slack)
            break;
        // Counted before the handler runs, because a command in it may set the count back to 0.
        ++m_callsMade;
        Seek(call.time);
        if (goesOn())
            call.Event.Raise();
        if (!goesOn())
            return false;
    }
    Seek(goal);
    if (goesOn())
        Stepped.Raise(part);
    return goesOn();
}

// If several tweens animate one property, the later one wins, also when playing backwards.
void Timeline::Seek(double position)
{
    const int turn = m_turn;
    const bool back = position < m_position;
    m_position = position;
    for (size_t i = 0; i < changes.size() && m_turn == turn; ++i) {
        Change& change = changes[back ? changes.size() - 1 - i : i];
        // The functions of a change may hold plain pointers, so nothing of it is called once its
        // target is gone.
        if (change.life.IsAlive())
            Guarded(&typeid(*change.target), "tween", [&] {
                if (change.Begins(position))
                    Runner::Current().Replace(*this, change);
                change.Seek(position);
            });
    }
}

void Timeline::YieldTo(const Change& newer)
{
    for (Change& change : changes)
        change.YieldTo(newer);
}

void Timeline::StopChangesOf(const Owner* target)
{
    for (Change& change : changes)
        if (change.target == target || change.object == target)
            change.life = {};
    if (m_owner == target || m_object == target)
        Stop();
}

}
