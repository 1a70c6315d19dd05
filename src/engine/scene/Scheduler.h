#pragma once

#include "engine/scene/Routine.h"

#include <unordered_set>
#include <vector>

namespace engine {

// Keeps the waits of all routines in the order in which they began, and resumes those that are due.
class Scheduler {
public:
    ~Scheduler();

    void Add(RoutineFramePointer frame, Wait wait);
    // Every routine that has begun and not ended is known here, also one that waits for a Completion.
    void Remember(RoutineFrame* frame) { m_unfinished.insert(frame); }
    void Forget(RoutineFrame* frame) { m_unfinished.erase(frame); }
    void AddReady(RoutineFramePointer frame);
    void Retire(std::coroutine_handle<> handle); // Bury destroys it once it is no longer executing
    void Bury();
    void RunDue();
    void RunEndOfFrame();
    void StopAll();
    std::vector<const Owner*> Owners() const;

private:
    struct Entry {
        RoutineFramePointer frame;
        Wait wait;
        int64_t frameNumber;
        double gameTime;
        double realTime;

        bool IsDue() const;
    };

    static bool IsOrphan(const RoutineFrame& frame);
    void Resume(const RoutineFramePointer& frame);
    void RunReady();

    std::unordered_set<RoutineFrame*> m_unfinished;
    std::vector<Entry> m_waits;
    std::vector<RoutineFramePointer> m_endOfFrame;
    std::vector<RoutineFramePointer> m_ready;
    std::vector<std::coroutine_handle<>> m_retired;
};

}
