#pragma once

#include "DrawCalls.h"
#include "engine/core/World.h"
#include "engine/ui/ScenePainter.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <vector>

inline double CpuSeconds(clockid_t clock = CLOCK_THREAD_CPUTIME_ID)
{
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

inline double Percentile(std::vector<double> values, size_t percent)
{
    std::ranges::sort(values);
    return values[values.size() * percent / 100];
}

// Runs frames and reports their engine time as counters: the CPU time of the step and of the painter, up to
// the point where the library takes the triangles.
class TimedFrames {
public:
    explicit TimedFrames(benchmark::State& state) : m_state(state) { drawCalls::reachLibrary = false; }
    ~TimedFrames()
    {
        drawCalls::reachLibrary = true;
        m_state.counters["median_us"] = Percentile(m_microseconds, 50);
        m_state.counters["p99_us"] = Percentile(m_microseconds, 99);
    }

    void Run()
    {
        const double start = CpuSeconds();
        engine::World::Current().Step();
        engine::ui::ScenePainter::Instance()->Draw();
        m_microseconds.push_back((CpuSeconds() - start) * 1e6);
    }

private:
    benchmark::State& m_state;
    std::vector<double> m_microseconds;
};

// Draws the present screen by the painter and by the library alone, in turns, so that the machine's load
// affects both alike. The object moves to and fro, because the painter would skip a still frame.
inline void CompareWithLibrary(benchmark::State& state, engine::SceneObject& moving)
{
    std::vector<drawCalls::Call> calls;
    float way = 1;
    const auto paint = [&] {
        moving.SetAnchoredPosition(moving.AnchoredPosition() + engine::Vector2{way = -way, 0});
        if (!engine::ui::ScenePainter::Instance()->Draw())
            state.SkipWithError("the frame was not drawn");
    };
    paint();
    drawCalls::recorded = &calls;
    paint();
    drawCalls::recorded = nullptr;

    SDL_Renderer* renderer = drawCalls::renderer;
    std::vector<double> own, bare;
    for (auto _ : state) {
        const double start = CpuSeconds();
        paint();
        const double middle = CpuSeconds();
        SDL_RenderClear(renderer);
        for (const auto& [texture, vertices, indices] : calls)
            SDL_RenderGeometry(renderer, texture, vertices.data(), int(vertices.size()), indices.data(),
                               int(indices.size()));
        SDL_RenderPresent(renderer);
        own.push_back(middle - start);
        bare.push_back(CpuSeconds() - middle);
    }
    state.counters["calls"] = double(calls.size());
    state.counters["painter_us"] = Percentile(own, 50) * 1e6;
    state.counters["library_us"] = Percentile(bare, 50) * 1e6;
    state.counters["overLibrary"] = Percentile(own, 50) / Percentile(bare, 50);
}
