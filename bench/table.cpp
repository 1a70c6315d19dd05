// A frame of the card table: what the program itself does for it, and the drawing.
// SDL_VIDEODRIVER=offscreen runs it without a display.
#include "engine/content/Assets.h"
#include "engine/core/World.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/ScenePainter.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

void Frames(benchmark::State& state, double from)
{
    content::SetAssetsFolder(ASSETS);
    content::SetMadeAssetsFolder(MADE_ASSETS);
    World world;
    render::Window window({"bench", 1920, 1080, false});
    ui::ScenePainter painter(window, {});
    SceneLoader::Load("Table");
    world.Run(from);
    painter.Read();
    for (auto _ : state) {
        world.Step();
        painter.Draw();
    }
}
BENCHMARK_CAPTURE(Frames, whileDealing, 1.3)->Iterations(120)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, whileThePlayerThinks, 6)->Iterations(600)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
