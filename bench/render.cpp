// What the painter costs over the bare library, and how soon a deck of cards is there.
// SDL_VIDEODRIVER=offscreen runs it without a display.
#include "engine/render/RegionStore.h"
#include "engine/render/SpriteStore.h"
#include "engine/render/Window.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

using namespace engine::render;

namespace {

constexpr int quads = 5000;

std::vector<Mesh> Meshes()
{
    std::vector<Mesh> meshes;
    for (int i = 0; i < quads; ++i) {
        // A hundred quads stand in a row, 8 apart. The last one, 4999, is at 792, 392, so all 50
        // rows fit into the window of 800 by 400.
        float x = float(i % 100) * 8;
        float y = float(i / 100) * 8;
        meshes.push_back({{{{x, y}, {}, {0, 0}},
                           {{x + 2, y}, {}, {1, 0}},
                           {{x + 2, y + 2}, {}, {1, 1}},
                           {{x, y + 2}, {}, {0, 1}}},
                          {0, 1, 2, 0, 2, 3}});
    }
    return meshes;
}

Window& TheWindow()
{
    // Made at the first call and then shared by all benchmarks here, so its cost is not part of
    // each one.
    static Window window({"bench", 800, 400, false});
    return window;
}

// The same small quads, mesh by mesh here and as one mesh below.
void DrawWithPainter(benchmark::State& state)
{
    auto meshes = Meshes();
    Painter& painter = TheWindow().GetPainter();
    auto texture = painter.MakeTexture(Pixels(4, 4));
    for (auto _ : state) {
        painter.Clear({});
        for (const Mesh& mesh : meshes)
            painter.Draw(texture.get(), mesh);
        painter.Present();
    }
}
BENCHMARK(DrawWithPainter)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

void DrawWithLibrary(benchmark::State& state)
{
    Mesh all;
    for (const Mesh& mesh : Meshes()) {
        // A mesh counts its indices from its own first vertex, so they are shifted by the vertices
        // gathered so far: the second quad's 0, 1, 2 become 4, 5, 6. This must come before its
        // vertices are added, or the shift would be too large by 4.
        for (int index : mesh.indices)
            all.indices.push_back(index + int(all.vertices.size()));
        all.vertices.insert(all.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    }
    auto texture = TheWindow().GetPainter().MakeTexture(Pixels(4, 4));
    // SDL numbers windows from 1, so this finds the shared window only if that was the first one
    // made. The line above has made sure that it exists.
    SDL_Renderer* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        // The cast relies on the mesh's vertices having the same layout as SDL_Vertex.
        SDL_RenderGeometry(renderer, texture->Handle(),
                           reinterpret_cast<const SDL_Vertex*>(all.vertices.data()), int(all.vertices.size()),
                           all.indices.data(), int(all.indices.size()));
        SDL_RenderPresent(renderer);
    }
}
BENCHMARK(DrawWithLibrary)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

// From names to textures, with the art drawn at an earlier start.
void ShowDeck(benchmark::State& state)
{
    auto folder = std::filesystem::temp_directory_path() / "deck-of-the-benchmark";
    int missing = 0;
    // Both stores are made anew in each round, so nothing they hold in memory helps the next one.
    // Only the folder lasts.
    auto show = [&] {
        SpriteStore sprites(ASSETS);
        RegionStore regions(TheWindow().GetPainter(), folder);
        for (char suit : std::string("SHDC")) {
            for (char rank : std::string("A234567890JQK")) {
                // Four suits and thirteen ranks give 52 names, such as card/AS.
                auto sprite = sprites.Find(std::string("card/") + rank + suit);
                missing += !sprite;
                regions.Find(sprite);
            }
        }
        regions.DrawMissing();
    };
    // This untimed round fills the folder, so that the timed ones start with the art in place.
    show();
    for (auto _ : state)
        show();
    if (missing)
        state.SkipWithError("cards are missing");
    // Each run of the benchmark thus begins with an empty folder and its own untimed round.
    std::filesystem::remove_all(folder);
}
// Real time also counts waiting for files, which CPU time would leave out.
BENCHMARK(ShowDeck)->UseRealTime()->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
