// A minute of game time under the driver, with the server on the same clock. It is to take less than 0.3 s.
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"

#include <benchmark/benchmark.h>

namespace {

void DrivenMinute(benchmark::State& state)
{
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::content::SetAssetsFolder(ASSETS);
    engine::content::SetMadeAssetsFolder(MADE_ASSETS);
    app::Driver game;
    game.Start();
    game.Run(10); // into the lobby
    for (auto _ : state)
        game.Run(60);
}
BENCHMARK(DrivenMinute)->Iterations(5)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
