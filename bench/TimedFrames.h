#pragma once

#include "DrawCalls.h"
#include "app/driver/Driver.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/ScenePainter.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

using drawCalls::CpuSeconds;

inline double Percentile(std::vector<double> values, size_t percent)
{
    std::ranges::sort(values);
    return values[values.size() * percent / 100];
}

// Has the driver draw its frames, so that the painter has made what it would have made for a player.
inline void DrawFrames(app::Driver& game)
{
    game.WrapFrames([](const std::function<void()>& step) {
        const bool reachesLibrary = std::exchange(drawCalls::reachLibrary, false);
        step();
        engine::ui::ScenePainter::Instance()->Draw();
        drawCalls::reachLibrary = reachesLibrary;
    });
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
// affects both alike. An almost invisible veil over the screen moves to and fro, because the painter draws
// only what changes. `overLibrary` compares the CPU time until the frame is finished. `submitOverLibrary`
// leaves out the filling of pixels, which a graphics card would do.
inline void CompareWithLibrary(benchmark::State& state)
{
    struct Times {
        std::vector<double> submitted, finished;

        void Measure(const std::function<void()>& draw)
        {
            const double process = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID), thread = CpuSeconds();
            draw();
            submitted.push_back(CpuSeconds() - thread);
            drawCalls::FinishFrame();
            finished.push_back(CpuSeconds(CLOCK_PROCESS_CPUTIME_ID) - process);
        }
    };
    std::vector<drawCalls::Call> calls;
    const auto veil = engine::SceneObject::Make("Veil");
    veil->SetSize(engine::Screen::Size());
    veil->Add<engine::ui::Image>()->SetAlpha(0.01F);
    float way = 1;
    const auto move = [&] {
        way = -way;
        veil->SetAnchoredPosition({way, 0});
    };
    const auto paint = [&] {
        if (!engine::ui::ScenePainter::Instance()->Draw())
            state.SkipWithError("the frame was not drawn");
    };
    const auto replay = [&] {
        SDL_RenderClear(drawCalls::renderer);
        for (const auto& [texture, vertices, indices] : calls)
            SDL_RenderGeometry(drawCalls::renderer, texture, vertices.data(), int(vertices.size()),
                               indices.data(), int(indices.size()));
        SDL_RenderPresent(drawCalls::renderer);
    };
    move();
    drawCalls::recorded = &calls;
    paint();
    drawCalls::recorded = nullptr;

    Times painter, library;
    for (auto _ : state) {
        move();
        painter.Measure(paint);
        library.Measure(replay);
    }
    state.counters["calls"] = double(calls.size());
    state.counters["overLibrary"] = Percentile(painter.finished, 50) / Percentile(library.finished, 50);
    state.counters["submit_us"] = Percentile(painter.submitted, 50) * 1e6;
    state.counters["submitOverLibrary"] =
        Percentile(painter.submitted, 50) / Percentile(library.submitted, 50);
}
