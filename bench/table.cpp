// A frame of the card table: what the game does for it, and what drawing it costs over the bare library
// with the same triangles. SDL_VIDEODRIVER=offscreen runs it without a display.
#include "engine/content/Assets.h"
#include "engine/core/World.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/ScenePainter.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <dlfcn.h>
#include <time.h>

using namespace engine;

namespace {

// What the painter hands to the library.
struct Call {
    SDL_Texture* texture;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};
std::vector<Call>* recorded = nullptr;

using Draw = int (*)(SDL_Renderer*, SDL_Texture*, const SDL_Vertex*, int, const int*, int);
const auto draw = Draw(dlsym(RTLD_NEXT, "SDL_RenderGeometry"));

}

// Stands before the library's own.
extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                                  int vertexCount, const int* indices, int indexCount)
{
    if (recorded)
        recorded->push_back({texture, {vertices, vertices + vertexCount}, {indices, indices + indexCount}});
    return draw(renderer, texture, vertices, vertexCount, indices, indexCount);
}

namespace {

double CpuSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

struct Table {
    Table()
    {
        content::SetAssetsFolder(ASSETS);
        content::SetMadeAssetsFolder(MADE_ASSETS);
        SceneLoader::Load("Table");
    }

    World world;
    render::Window window{{"bench", 1920, 1080, false}};
    ui::ScenePainter painter{window, {}};
};

void Frames(benchmark::State& state, double from)
{
    Table table;
    table.world.Run(from);
    table.painter.Read();
    for (auto _ : state) {
        table.world.Step();
        table.painter.Draw();
    }
}
BENCHMARK_CAPTURE(Frames, whileDealing, 1.3)->Iterations(120)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, whileThePlayerThinks, 6)->Iterations(600)->Unit(benchmark::kMicrosecond);

// Draws the same frame in turns by the painter and by the library alone, which shares the machine's moods
// fairly between them. `overLibrary` is to stay below 1.5.
void DrawingOverLibrary(benchmark::State& state)
{
    Table table;
    table.world.Run(6);
    std::vector<Call> calls;
    table.painter.Draw();
    table.world.MarkChanged();
    recorded = &calls;
    table.painter.Draw();
    recorded = nullptr;

    SDL_Renderer* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
    std::vector<double> own, bare;
    for (auto _ : state) {
        const double start = CpuSeconds();
        table.world.MarkChanged();
        table.painter.Draw();
        const double middle = CpuSeconds();
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (const Call& call : calls)
            draw(renderer, call.texture, call.vertices.data(), int(call.vertices.size()), call.indices.data(),
                 int(call.indices.size()));
        SDL_RenderPresent(renderer);
        own.push_back(middle - start);
        bare.push_back(CpuSeconds() - middle);
    }
    const auto median = [](std::vector<double>& times) {
        std::ranges::nth_element(times, times.begin() + ptrdiff_t(times.size() / 2));
        return times[times.size() / 2];
    };
    state.counters["calls"] = double(calls.size());
    state.counters["painter_us"] = median(own) * 1e6;
    state.counters["library_us"] = median(bare) * 1e6;
    state.counters["overLibrary"] = median(own) / median(bare);
}
BENCHMARK(DrawingOverLibrary)->Iterations(600)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
