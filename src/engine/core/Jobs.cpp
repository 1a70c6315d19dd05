/*
 * A first-in, first-out queue under one mutex, which is never held while a job runs.
 */
#include "engine/core/Jobs.h"

#include "engine/core/JobQueue.h"

#include <deque>
#include <mutex>

namespace engine {

namespace {

std::mutex jobsMutex;
std::deque<std::function<void()>> jobs;

}

void Post(std::function<void()> job)
{
    std::lock_guard lock(jobsMutex);
    jobs.push_back(std::move(job));
}

std::function<void()> TakeJob()
{
    std::lock_guard lock(jobsMutex);
    if (jobs.empty())
        return {};
    auto job = std::move(jobs.front());
    jobs.pop_front();
    return job;
}

void DropJobs()
{
    // Declared before the lock, so the jobs die after the unlock and their destructors may call
    // Post.
    std::deque<std::function<void()>> dropped;
    std::lock_guard lock(jobsMutex);
    dropped.swap(jobs);
}

}
