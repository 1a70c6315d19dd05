/*
 * Runs coroutines on behalf of their owners. A coroutine enters through Begin() and runs until an
 * awaiter calls WaitFor() or WaitForOther(); from then on a queue of the scheduler, or the routine
 * it waits for, holds its frame. RunDue() and RunEndOfFrame() resume what is due and empty the
 * ready list after each routine, so that waiters continue in the same pass. A frame that ends only
 * retires its coroutine, and Bury() destroys it later. The scheduler is that of the current World.
 */
#include "engine/scene/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Task.h"
#include "engine/scene/WorldParts.h"

namespace engine {

namespace {

Scheduler& TheScheduler()
{
    return World::Current().GetParts().scheduler;
}

std::string What(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& failure) {
        return failure.what();
    } catch (...) {
        return "unknown error";
    }
}

}

RoutineFrame::RoutineFrame() = default;
RoutineFrame::~RoutineFrame() = default;

void RoutineFrame::SetOwner(Component& component)
{
    m_component = &component;
    // Without the cast this overload would call itself without end.
    SetOwner(static_cast<const Owner&>(component));
}

void RoutineFrame::SetOwner(const Owner& owner)
{
    m_owner = &owner;
    // The token tells later whether the owner still exists, without touching the pointer.
    m_life = owner.LifeToken();
}

bool RoutineFrame::Begin(std::coroutine_handle<> handle)
{
    m_handle = handle;
    if (m_component) {
        SceneObject* object = m_component->Object();
        if (!object || !object->IsShown() || !m_life.IsAlive())
            return false;
        object->m_routines.push_back(this);
    }
    if (!m_owner)
        SetOwner(static_cast<const Owner&>(ActiveScene()));
    TheScheduler().Remember(this);
    m_executing = true;
    return true;
}

void RoutineFrame::Suspend()
{
    m_executing = false;
    // A stop that was requested while the coroutine ran is carried out here, where it is suspended
    // and can be destroyed.
    if (m_stopRequested)
        StopSuspended();
}

void RoutineFrame::WaitFor(Wait wait)
{
    if (!m_stopRequested)
        TheScheduler().Add(shared_from_this(), std::move(wait));
    Suspend();
}

void RoutineFrame::WaitForOther(const RoutineFramePointer& other)
{
    if (!m_stopRequested) {
        m_waitsFor = other;
        other->m_waiters.push_back(shared_from_this());
    } else {
        // m_waitsFor is not set on this path, so StopSuspended() would not reach the other
        // routine.
        other->Stop();
    }
    Suspend();
}

void RoutineFrame::MakeReady()
{
    if (!m_ended)
        TheScheduler().AddReady(shared_from_this());
}

void RoutineFrame::Stop()
{
    if (m_ended)
        return;
    if (m_executing) {
        m_stopRequested = true;
        return;
    }
    StopSuspended();
    TheScheduler().Bury();
}

void RoutineFrame::StopSuspended()
{
    // Stopping the inner routine releases its reference to this frame, so hold one until the
    // method is done.
    const auto self = shared_from_this();
    // Stop the inner routine first, so that its scope guards run before those of the outer one.
    if (const auto inner = std::exchange(m_waitsFor, nullptr))
        inner->Stop();
    // Scope guards of the inner routine may already have ended this one.
    if (!m_ended)
        End();
}

void RoutineFrame::End()
{
    m_executing = false;
    m_ended = true;
    TheScheduler().Forget(this);
    if (m_component)
        std::erase(m_component->Object()->m_routines, this);
    for (const auto& waiter : std::exchange(m_waiters, {})) {
        waiter->m_waitsFor = nullptr;
        waiter->MakeReady();
    }
    // End() is called from awaiters that live inside the coroutine, so destroying it here would
    // pull their storage from under them.
    if (m_handle)
        TheScheduler().Retire(std::exchange(m_handle, nullptr));
}

void RoutineFrame::TakeError()
{
    if (const auto error = std::exchange(m_waitError, nullptr))
        std::rethrow_exception(error);
}

void RoutineFrame::Resume()
{
    m_executing = true;
    m_handle.resume();
}

void Routine::promise_type::unhandled_exception()
{
    // The exception goes no further: the coroutine still reaches its final suspension, where End()
    // wakes the waiters.
    ReportFailure(nullptr, "routine", What(std::current_exception()));
}

void ReportSecondAnswer()
{
    console::Warn("a second answer was ignored");
}

void ReportUnseenFailure(const std::exception_ptr& error)
{
    ReportFailure(nullptr, "task", What(error));
}

Scheduler::~Scheduler()
{
    StopAll();
}

bool Scheduler::Entry::IsDue() const
{
    const bool later = Clock::Frame() > frameNumber;
    switch (wait.kind) {
    case Wait::Kind::Frames:
        // A wait of 3 frames added in frame 100 is due in frame 103.
        return Clock::Frame() >= frameNumber + int64_t(wait.amount);
    case Wait::Kind::GameTime:
        return later && Clock::Now() >= gameTime + wait.amount - Clock::slack;
    case Wait::Kind::RealTime:
        return later && Clock::RealNow() >= realTime + wait.amount - Clock::slack;
    case Wait::Kind::Test:
        return wait.test() || (wait.amount >= 0 && Clock::Now() >= gameTime + wait.amount - Clock::slack);
    case Wait::Kind::EndOfFrame:
        break;
    }
    return true;
}

void Scheduler::Add(RoutineFramePointer frame, Wait wait)
{
    if (wait.kind == Wait::Kind::EndOfFrame)
        m_endOfFrame.push_back(std::move(frame));
    else
        m_waits.push_back(
            {std::move(frame), std::move(wait), Clock::Frame(), Clock::Now(), Clock::RealNow()});
}

void Scheduler::AddReady(RoutineFramePointer frame)
{
    m_ready.push_back(std::move(frame));
}

void Scheduler::Retire(std::coroutine_handle<> handle)
{
    m_retired.push_back(handle);
}

void Scheduler::Bury()
{
    // Guards that run here may stop other routines.
    while (!m_retired.empty()) {
        // Take the handle off the list before destroying it, or a nested Bury() would destroy it
        // again.
        const auto handle = m_retired.back();
        m_retired.pop_back();
        handle.destroy();
    }
}

bool Scheduler::IsOrphan(const RoutineFrame& frame)
{
    return frame.m_owner && !frame.m_life.IsAlive();
}

void Scheduler::Resume(const RoutineFramePointer& frame)
{
    // A queue may still hold a frame that was stopped in the meantime.
    if (frame->m_ended)
        return;
    if (IsOrphan(*frame))
        frame->Stop();
    else
        frame->Resume();
    Bury();
}

void Scheduler::RunReady()
{
    for (size_t i = 0; i < m_ready.size(); ++i) {
        // Resuming may append to m_ready and move its elements, hence the index and the copy.
        const auto frame = m_ready[i];
        Resume(frame);
    }
    m_ready.clear();
}

void Scheduler::RunDue()
{
    Bury();
    RunReady();
    // Waits that routines add during this pass go into the emptied m_waits and are first checked
    // in the next pass.
    auto waits = std::exchange(m_waits, {});
    size_t kept = 0;
    for (size_t i = 0; i < waits.size(); ++i) {
        auto& entry = waits[i];
        if (entry.frame->m_ended)
            continue;
        bool due = true;
        try {
            // A predicate may access the owner, so it is not called once the owner is gone.
            due = IsOrphan(*entry.frame) || entry.IsDue();
        } catch (...) {
            // A predicate that throws counts as due, so that its routine resumes and TakeError()
            // rethrows the exception at the co_await.
            entry.frame->m_waitError = std::current_exception();
        }
        if (due) {
            Resume(entry.frame);
            RunReady();
        } else {
            // Closes gaps and keeps the order: if entry 1 of three has ended, entry 2 moves to
            // place 1 and kept becomes 2.
            if (kept != i)
                waits[kept] = std::move(entry);
            ++kept;
        }
    }
    waits.resize(kept);
    waits.insert(waits.end(), std::make_move_iterator(m_waits.begin()),
                 std::make_move_iterator(m_waits.end()));
    m_waits = std::move(waits);
}

void Scheduler::RunEndOfFrame()
{
    // The list is emptied first, so a routine that waits for the end of the frame again is left
    // for the next call.
    for (const auto& frame : std::exchange(m_endOfFrame, {})) {
        Resume(frame);
        RunReady();
    }
}

std::vector<const Owner*> Scheduler::Owners() const
{
    std::vector<const Owner*> owners;
    // The owner pointer of an orphan dangles, so null takes its place.
    for (const RoutineFrame* frame : m_unfinished)
        owners.push_back(IsOrphan(*frame) ? nullptr : frame->m_owner);
    return owners;
}

std::vector<const Owner*> OwnersOfRoutines()
{
    return TheScheduler().Owners();
}

void Scheduler::StopAll()
{
    for (const auto& entry : std::exchange(m_waits, {}))
        entry.frame->Stop();
    for (const auto& frame : std::exchange(m_endOfFrame, {}))
        frame->Stop();
    // A routine that waits for a Completion in its own frame keeps itself alive until it is stopped.
    std::vector<RoutineFramePointer> unfinished;
    // Stop() takes frames out of m_unfinished, so collect them before stopping any; the pointers
    // also keep them alive meanwhile.
    for (RoutineFrame* frame : m_unfinished)
        unfinished.push_back(frame->shared_from_this());
    for (const auto& frame : unfinished)
        frame->Stop();
    // The stops above may have made waiters ready, and none of them may resume now.
    m_ready.clear();
    Bury();
}

}
