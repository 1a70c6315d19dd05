#include "engine/core/Parallel.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// Threads that last until the program ends, because starting one can take longer than the work it is for.
class Helpers {
public:
    Helpers()
    {
        for (unsigned core = 1; core < std::max(std::thread::hardware_concurrency(), 2U); ++core)
            m_threads.emplace_back([this](const std::stop_token& stop) { Serve(stop); });
    }

    size_t Count() const { return m_threads.size(); }

    void Add(const std::function<void()>& job, size_t copies)
    {
        {
            const std::lock_guard lock(m_mutex);
            m_jobs.insert(m_jobs.end(), copies, job);
        }
        for (; copies > 0; --copies)
            m_added.notify_one();
    }

private:
    void Serve(const std::stop_token& stop)
    {
        std::unique_lock lock(m_mutex);
        while (m_added.wait(lock, stop, [this] { return !m_jobs.empty(); })) {
            const auto job = std::move(m_jobs.front());
            m_jobs.pop_front();
            lock.unlock();
            job();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable_any m_added;
    std::deque<std::function<void()>> m_jobs;
    std::vector<std::jthread> m_threads; // they end before the rest is destroyed
};

Helpers& AllHelpers()
{
    static Helpers helpers;
    return helpers;
}

}

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work)
{
    struct Progress {
        std::atomic<size_t> begun = 0;
        std::atomic<size_t> ended = 0;
    };
    // A helper may come only after this call has returned. It finds nothing left to do then, and does not
    // touch `work`.
    const auto progress = std::make_shared<Progress>();
    const auto takeTurns = [progress, count, &work] {
        for (size_t i = progress->begun++; i < count; i = progress->begun++) {
            work(i);
            if (++progress->ended == count)
                progress->ended.notify_one();
        }
    };
    if (count > 1)
        AllHelpers().Add(takeTurns, std::min(count - 1, AllHelpers().Count()));
    takeTurns();
    for (size_t ended = progress->ended; ended < count; ended = progress->ended)
        progress->ended.wait(ended);
}

void InParallel(std::function<void()> work)
{
    AllHelpers().Add(work, 1);
}

}
