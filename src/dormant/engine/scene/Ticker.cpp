/*
 * Runs callbacks by frame: the event comes first, then the calls due in that frame and, in
 * OnFrame, the waiting ones last.
 */
#include "dormant/engine/scene/Ticker.h"

#include "engine/core/Clock.h"

namespace engine {

void Ticker::AddCall(Calls& calls, int frames, Action callback)
{
    // RunDue looks up only the current frame's number, so a count of 0 is raised to 1.
    calls[Clock::Frame() + std::max(frames, 1)].push_back(std::move(callback));
}

void Ticker::RunDue(Calls& calls)
{
    // Extracting the list first lets callbacks add new calls without disturbing it.
    if (const auto due = calls.extract(Clock::Frame()))
        for (const Action& callback : due.mapped())
            callback();
}

void Ticker::WaitWhile(std::function<bool()> test, Action callback)
{
    m_waiting.push_back({std::move(test), std::move(callback)});
}

void Ticker::OnFrame()
{
    EachFrame.RaiseUnguarded();
    RunDue(m_enterCalls);
    // Appending to a deque keeps the reference valid while a callback runs.
    for (size_t i = 0; i < m_waiting.size(); ++i) {
        Waiting& waiting = m_waiting[i];
        if (waiting.test && !waiting.test()) {
            waiting.callback();
            waiting = {};
        }
    }
    std::erase_if(m_waiting, [](const Waiting& waiting) { return !waiting.test; });
}

void Ticker::OnLateFrame()
{
    EachLateFrame.RaiseUnguarded();
    RunDue(m_endCalls);
}

}
