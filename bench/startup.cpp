// How long a returning player waits for a usable lobby (goal: 3.5 s). The driver's clock counts the fixed
// waits: the logo, the welcome pause and the bar. The wall clock counts the work (goal: 0.5 s), which
// includes the local server and the painter, but not the filling of pixels. The reported time is their sum.
#include "DrawCalls.h"
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"
#include "engine/core/Clock.h"
#include "engine/ui/ScenePainter.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

namespace {

void ReachLobby(app::Driver& game)
{
    game.Wait("WelcomeOverlay");
    game.WaitGone("WelcomeOverlay");
}

void ReturningPlayer(benchmark::State& state)
{
    using std::chrono::steady_clock;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::content::SetAssetsFolder(ASSETS);
    engine::content::SetMadeAssetsFolder(MADE_ASSETS);
    const auto artCache = std::filesystem::temp_directory_path() / "art-of-the-startup-benchmark";
    {
        // The first start fills the caches, as the player's last one has.
        app::Driver game({.artCache = artCache});
        drawCalls::reachLibrary = false;
        game.WrapFrames([](const std::function<void()>& step) {
            step();
            engine::ui::ScenePainter::Instance()->Draw();
        });
        game.Start();
        ReachLobby(game);
        for (auto _ : state) {
            game.Stop();
            const auto start = steady_clock::now();
            game.Restart();
            const double firstFrame = engine::Clock::Now();
            ReachLobby(game);
            const double work = std::chrono::duration<double>(steady_clock::now() - start).count();
            const double waits = engine::Clock::Now() - firstFrame;
            state.counters["work"] = work;
            state.counters["waits"] = waits;
            state.SetIterationTime(work + waits);
        }
    }
    std::filesystem::remove_all(artCache);
}
BENCHMARK(ReturningPlayer)->UseManualTime()->Iterations(5)->Unit(benchmark::kSecond);

}

BENCHMARK_MAIN();
