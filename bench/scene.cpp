// What drawing a scene costs over the bare library with the same triangles.
// SDL_VIDEODRIVER=offscreen runs it without a display.
#include "engine/content/Assets.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScenePainter.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// Times a frame of 3000 small pictures in three ways: through the scene painter while some of them
// move, by plain SDL calls on a ready mesh, and through the painter while nothing changes. The gap
// between the first two is the price of the scene objects and the painter. Each benchmark makes
// its own window and pictures before its timed loop.
constexpr int pictures = 3000;

// One object in ten moves in each frame, as on a busy screen.
void DrawScene(benchmark::State& state)
{
    content::SetAssetsFolder(ASSETS);
    World world;
    render::Window window({"bench", 1920, 1080, false});
    ui::ScenePainter painter(window, {});
    std::vector<Ref<SceneObject>> objects;
    for (int i = 0; i < pictures; ++i) {
        // Picture 20 is a root and 21 to 29 become its children. A root comes before its children
        // in the list, so it exists when they look it up.
        const auto panel = i % 10 ? objects[size_t(i / 10 * 10)] : Ref<SceneObject>();
        const auto object = SceneObject::Make("picture", panel.Get());
        object->SetSize({4, 4});
        object->SetAnchoredPosition({float(i % 60) * 10 - 300, float(i / 60) * 10 - 250});
        object->Add<ui::Image>()->SetSprite(ui::Theme::Sprites().Find("icon/coin"));
        objects.push_back(object);
    }
    world.Step();
    painter.Draw();
    float place = 0;
    for (auto _ : state) {
        place = place < 5 ? place + 0.1F : 0;
        // Indices 1, 11, 21 and so on: the first child of each root, 300 objects in all.
        for (size_t i = 1; i < objects.size(); i += 10)
            objects[i]->SetAnchoredPosition({place, 5});
        painter.Draw();
    }
}
BENCHMARK(DrawScene)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

void DrawWithLibrary(benchmark::State& state)
{
    render::Window window({"bench", 1920, 1080, false});
    const auto texture = window.GetPainter().MakeTexture(render::Pixels(4, 4));
    SDL_Renderer* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
    render::Mesh mesh;
    for (int i = 0; i < pictures; ++i) {
        // The scene's offsets counted from the middle of the window: 960 - 300 = 660 and 540 - 250
        // = 290.
        const float x = float(i % 60) * 10 + 660, y = float(i / 60) * 10 + 290;
        const int first = int(mesh.vertices.size());
        for (Vector2 corner : {Vector2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            mesh.vertices.push_back({{x + corner.x * 4, y + corner.y * 4}, {}, corner});
        // Two triangles share corners 0 and 2, so four vertices and six indices make a picture.
        for (int corner : {0, 1, 2, 0, 2, 3})
            mesh.indices.push_back(first + corner);
    }
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        SDL_RenderGeometry(renderer, texture->Handle(),
                           reinterpret_cast<const SDL_Vertex*>(mesh.vertices.data()),
                           int(mesh.vertices.size()), mesh.indices.data(), int(mesh.indices.size()));
        SDL_RenderPresent(renderer);
    }
}
BENCHMARK(DrawWithLibrary)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

void StillScene(benchmark::State& state)
{
    World world;
    render::Window window({"bench", 1920, 1080, false});
    ui::ScenePainter painter(window, {});
    for (int i = 0; i < pictures; ++i)
        SceneObject::Make("picture")->Add<ui::Image>();
    // The first draw stays outside the timing.
    painter.Draw();
    for (auto _ : state)
        painter.Draw();
}
BENCHMARK(StillScene)->MeasureProcessCPUTime();

}

BENCHMARK_MAIN();
