#pragma once

#include <atomic>
#include <chrono>

namespace engine::net {

// Knows whether a download is just bringing data. A connection that hears nothing meanwhile is not dead: on a
// slow line, its messages wait behind that data.
class LineWatch {
public:
    static void ReportData() { s_lastData = Clock::now(); }    // on any thread
    static void Forget() { s_lastData = Clock::time_point(); } // when the client of the downloads ends
    static bool IsBusy() { return Clock::now() - s_lastData.load() < std::chrono::milliseconds(1500); }

private:
    using Clock = std::chrono::steady_clock;

    static inline std::atomic<Clock::time_point> s_lastData{};
};

}
