/*
 * Runs file writes one after another on a single worker thread, so that callers need not wait for
 * the disk. WriteLater wraps a write so that its Error reaches `failed`, and queues it; before the
 * background has started, it runs at once on the caller's thread. The count of unfinished writes
 * covers both queued and running ones. FinishWrites and the crash handler watch that count alone
 * and never take the queue's mutex.
 */
#include "engine/data/LateWrites.h"

#include "engine/core/Background.h"
#include "engine/core/Error.h"
#include "engine/core/Jobs.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <csignal>
#include <cstring>
#include <ctime>
#include <deque>
#include <execinfo.h>
#include <fcntl.h>
#include <mutex>
#include <thread>
#include <unistd.h>

namespace engine::data {

namespace {

std::atomic<int> unfinished = 0;

// At the program's end, its destructor waits for what is left.
class Writer {
public:
    void Add(std::function<void()> write)
    {
        // Counted before it is queued, or the thread could finish it first and bring the count
        // below zero.
        ++unfinished;
        {
            const std::lock_guard lock(m_mutex);
            m_writes.push_back(std::move(write));
        }
        m_added.notify_one();
    }

private:
    void Run(const std::stop_token& stop)
    {
        std::unique_lock lock(m_mutex);
        // Once a stop is requested, this wait returns whether writes are left, so the loop ends
        // only when the queue is empty.
        while (m_added.wait(lock, stop, [this] { return !m_writes.empty(); })) {
            const auto write = std::move(m_writes.front());
            m_writes.pop_front();
            lock.unlock();
            write();
            --unfinished;
            unfinished.notify_all();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable_any m_added;
    std::deque<std::function<void()>> m_writes;
    // Declared last: the thread starts when the other members exist, and is joined before they are
    // destroyed.
    std::jthread m_thread{[this](const std::stop_token& stop) { Run(stop); }};
};

constexpr std::array crashes{SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
std::array<struct sigaction, NSIG> earlierHandlers;
std::string crashLog;

// Only what is safe in a program that has lost its way.
void LogCrash(int signal)
{
    const int file = open(crashLog.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    if (file < 0)
        return;
    for (const char* text : {"error: The program crashed with the signal ", sigabbrev_np(signal), ":\n"})
        if (text && write(file, text, std::strlen(text)) < 0)
            break;
    std::array<void*, 64> calls{};
    backtrace_symbols_fd(calls.data(), backtrace(calls.data(), int(calls.size())), file);
    close(file);
}

// The other threads go on while this one is here.
void OnCrash(int signal)
{
    constexpr timespec pause{0, 10'000'000};
    // 100 pauses of 10 ms make one second. If the writing thread itself has crashed, the count
    // cannot fall, and this limit ends the wait.
    for (int i = 0; i < 100 && unfinished > 0; ++i)
        nanosleep(&pause, nullptr);
    LogCrash(signal);
    // With the earlier handler back in place, the raised signal takes its former course instead of
    // coming here again.
    sigaction(signal, &earlierHandlers[size_t(signal)], nullptr);
    raise(signal); // It arrives when this function has returned.
}

}

void WriteLater(std::function<void()> write, std::function<void(const std::string&)> failed)
{
    const bool isLater = IsBackgroundStarted();
    const auto attempt = [write = std::move(write), failed = std::move(failed), isLater] {
        try {
            write();
        } catch (const Error& error) {
            // The reason is copied, because the error is gone when a posted job runs.
            const auto tell = [failed, reason = std::string(error.what())] { failed(reason); };
            isLater ? Post(tell) : tell();
        }
    };
    if (!isLater)
        return attempt();
    static Writer writer;
    writer.Add(attempt);
}

void FinishWrites()
{
    // The wait ends when the count differs from `left`, perhaps because a write was added, so it
    // is read again until it is 0.
    for (int left = unfinished; left > 0; left = unfinished)
        unfinished.wait(left);
}

void FinishWritesOnCrash(const std::string& log)
{
    crashLog = log;
    void* call = nullptr;
    backtrace(&call, 1); // The first use allocates memory.
    for (const int signal : crashes) {
        struct sigaction handler{};
        handler.sa_handler = OnCrash;
        sigaction(signal, &handler, &earlierHandlers[size_t(signal)]);
    }
}

}
