#pragma once

#include "engine/core/Routine.h"

#include <vector>

namespace engine {

// Keeps the waits of all routines, in the order in which they began, and resumes what is due.
class Scheduler {
public:
    ~Scheduler();

    void Add(RoutineFramePointer frame, Wait wait);
    void AddReady(RoutineFramePointer frame);
    void Retire(std::coroutine_handle<> handle); // destroyed by Bury, as soon as nothing of it runs
    void Bury();
    void RunDue();
    void RunEndOfFrame();
    void StopAll();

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

    std::vector<Entry> m_waits;
    std::vector<RoutineFramePointer> m_endOfFrame;
    std::vector<RoutineFramePointer> m_ready;
    std::vector<std::coroutine_handle<>> m_retired;
};

}
