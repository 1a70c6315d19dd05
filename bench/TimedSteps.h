#pragma once

#include "engine/core/World.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <vector>

inline double CpuSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Steps the world and reports the CPU time of those steps as counters. Drawing is left out, because without
// a graphics card the driver's time would hide everything else.
class TimedSteps {
public:
    explicit TimedSteps(benchmark::State& state) : m_state(state) {}
    ~TimedSteps()
    {
        std::ranges::sort(m_microseconds);
        m_state.counters["step_median_us"] = m_microseconds[m_microseconds.size() / 2];
        m_state.counters["step_p99_us"] = m_microseconds[m_microseconds.size() * 99 / 100];
    }

    void Step()
    {
        const double start = CpuSeconds();
        engine::World::Current().Step();
        m_microseconds.push_back((CpuSeconds() - start) * 1e6);
    }

private:
    benchmark::State& m_state;
    std::vector<double> m_microseconds;
};
