#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Ease.h"
#include "engine/motion/Value.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine::motion {

// The animation of one property. Tweens and sequences are built from these.
struct Change {
    enum Parts : unsigned { X = 1, Y = 2, Z = 4, W = 8, All = X | Y | Z | W };

    Life life; // of the target
    const Owner* target = nullptr;
    const Owner* object = nullptr; // the target's scene object
    std::function<Value()> read;
    std::function<void(const Value&)> write;
    Value goal;
    double duration = 0;
    // What `write` sets: a property of an object or of a component, and which numbers of its value.
    const Owner* holder = nullptr;
    int property = 0;
    unsigned parts = All;

    std::optional<Value> from{};
    // Replaces the linear interpolation. For a relative tween the start is 0.
    std::function<Value(const Value& start, double progress)> way{};
    bool isRelative = false;
    bool isTurn = false;    // rotates in the shorter direction
    bool isUniform = false; // one number applies to all three axes
    Easing ease = Ease::OutQuad;
    double begin = 0; // on the timeline

    void Seek(double time);
    void Write(const Value& value) const; // only the parts that are still its own
    // A change that begins replaces older ones on the same property, part by part.
    bool Begins(double time); // true once in each run
    void YieldTo(const Change& newer);
    void Restore(); // for another run

private:
    bool m_hasBegun = false;
    unsigned m_yielded = 0;
    double m_part = -1; // the elapsed fraction; negative before it begins
    Value m_start;
    Value m_written;
};

// Property changes and calls on a timeline that can run in both directions. The world steps all timelines
// in the order in which they started.
class Timeline : public std::enable_shared_from_this<Timeline> {
public:
    struct Call {
        double time;
        Event<> Event;
    };
    enum class Repeat { Never, FromStart, BackAndForth };

    // The timeline ends silently with its owner. StopAllOf stops it for the owner and for the owner's
    // object.
    explicit Timeline(const Owner* owner, const Owner* object = nullptr);

    void Add(Change change);
    Event<>& AddCall(double time);

    void Play();
    void Hold();
    void Rewind();
    void Stop();
    void Finish();
    bool IsRunning() const { return m_state == State::Running && m_life.IsAlive(); }

    // For the runner.
    bool BeginsNow() const; // its delay is over in this frame
    void Step();
    bool StaysListed() { return m_listed = IsRunning(); }
    const Owner* GetOwner() const { return m_life.IsAlive() ? m_owner : nullptr; }
    void StopChangesOf(const Owner* target);
    void YieldTo(const Change& newer);

    std::vector<Change> changes; // sorted by start time
    std::vector<Call> calls;     // by time
    Event<double> Stepped;
    Event<> Done;
    double delay = 0;
    double length = 0;
    Easing ease;
    Repeat repeat = Repeat::Never;
    bool inRealTime;

private:
    enum class State { New, Running, Held, Ended };

    double Now() const;
    void GoToStart();
    bool GoTo(double time);
    void Seek(double time);
    void End();

    const Owner* m_owner;
    const Owner* m_object;
    Life m_life;
    State m_state = State::New;
    int m_turn = 0; // increases with each command, which a callback may give
    double m_clock = 0;
    double m_time = 0; // in the current pass; negative during the delay
    double m_position = 0;
    size_t m_callsMade = 0; // in the current pass
    bool m_backwards = false;
    bool m_listed = false;
};

}
