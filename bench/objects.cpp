// What scene objects cost while they do nothing, and while they are made.
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

void IdleObjects(benchmark::State& state)
{
    World world;
    auto root = SceneObject::Make("root");
    for (int i = 0; i < state.range(0); ++i)
        SceneObject::Make("object", root.Get());
    for (auto _ : state)
        world.Step();
}
// With 0 only the root is left, so the difference between the two figures is the cost of 10,000
// idle children.
BENCHMARK(IdleObjects)->Arg(0)->Arg(10'000);

// 250 tiles of 30 nodes, as a screen of bingo cards makes them.
void CopyTemplates(benchmark::State& state)
{
    World world;
    std::string text = "<object name=\"Tile\" size=\"100 100\">";
    // 29 images and the object around them make the 30 nodes.
    for (int i = 0; i < 29; ++i)
        text += "<image name=\"Part\" sprite=\"icon/coin\" colour=\"#FF8000\" size=\"20 20\" at=\"5 5\"/>";
    std::vector<std::string> problems;
    // The text is parsed once, before the loop, so the time holds only the copying.
    const Template tile("tile", Template::ReadDraft(data::ParseXml(text + "</object>", "tile.xml"), problems),
                        problems);
    for (auto _ : state) {
        auto root = SceneObject::Make("root");
        for (int i = 0; i < 250; ++i)
            tile.Make(root.Get());
        // Destroying the 7500 nodes and the step after it are left out of the time. The figure is
        // that of making them alone.
        state.PauseTiming();
        root->Destroy();
        world.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(CopyTemplates)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
