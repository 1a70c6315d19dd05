// A frame of the gin table in a match against the local server: what the game does for it (goal: under 1 ms),
// what sorting the hand costs (goal: far less than a frame), and what drawing costs over the bare library
// with the same triangles. SDL_VIDEODRIVER=offscreen runs it without a display.
#include "TimedSteps.h"
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"
#include "engine/core/World.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/match/GameController.h"
#include "rummy/match/TableViews.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LobbyController.h"
#include "server/LocalServer.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <dlfcn.h>
#include <numbers>

using namespace engine;

namespace {

// What the painter hands to the library.
struct Call {
    SDL_Texture* texture;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};
std::vector<Call>* recorded = nullptr;
SDL_Renderer* drawnBy = nullptr;

using Draw = int (*)(SDL_Renderer*, SDL_Texture*, const SDL_Vertex*, int, const int*, int);
const auto draw = Draw(dlsym(RTLD_NEXT, "SDL_RenderGeometry"));

}

// Stands before the library's own.
extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                                  int vertexCount, const int* indices, int indexCount)
{
    drawnBy = renderer;
    if (recorded)
        recorded->push_back({texture, {vertices, vertices + vertexCount}, {indices, indices + indexCount}});
    return draw(renderer, texture, vertices, vertexCount, indices, indexCount);
}

namespace {

using rummy::TableViews;

// A match that stands at the first card of its deal.
// The server does not run during a measurement, so each is shorter than the connection's time-out.
struct Table {
    Table()
    {
        content::SetAssetsFolder(ASSETS);
        content::SetMadeAssetsFolder(MADE_ASSETS);
        game.Start();
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        // Many of these cards fit into more than one meld, which makes the search work hardest.
        game.Server().PrepareMatch(
            {.firstMover = server::North, .deals = {{.north = "5S6S7S8S5H6H7H5D6D7D"}}});
        rummy::LobbyController::Instance()->ConnectToTable(
            rummy::RummyModelManager::Instance()->GetSingleRummyMatch("7"));
        game.WaitUntil([] { return TableViews::Hand() && TableViews::Hand()->NumOfCardsInHand() > 0; },
                       "the deal");
        ui::ScenePainter::Instance()->Read();
    }

    void WaitForTurn()
    {
        game.Wait("PassKnock", "Pass");
        game.Run(1);
        ui::ScenePainter::Instance()->Read();
    }

    static void Frame(TimedSteps& steps)
    {
        steps.Step();
        ui::ScenePainter::Instance()->Draw();
    }

    app::Driver game{{.width = 1920, .height = 1080}};
};

void FrameOfTheDeal(benchmark::State& state)
{
    Table table;
    TimedSteps steps(state);
    for (auto _ : state)
        Table::Frame(steps);
}
BENCHMARK(FrameOfTheDeal)->Iterations(120)->Unit(benchmark::kMicrosecond);

void FrameWhileThePlayerThinks(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    TimedSteps steps(state);
    for (auto _ : state)
        Table::Frame(steps);
}
BENCHMARK(FrameWhileThePlayerThinks)->Iterations(240)->Unit(benchmark::kMicrosecond);

// The card sweeps through the whole fan twice a second, and the melds are searched at every slot.
void FrameOfADrag(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    const Vector2 middle = Screen::FromWorld(TableViews::Hand()->Object()->Position());
    ui::Input::Instance()->Press(middle);
    TimedSteps steps(state);
    for (auto _ : state) {
        const double angle = Clock::Now() * 2 * std::numbers::pi;
        ui::Input::Instance()->MoveTo(middle + Vector2{500 * float(std::sin(angle)), 40});
        Table::Frame(steps);
    }
}
BENCHMARK(FrameOfADrag)->Iterations(240)->Unit(benchmark::kMicrosecond);

void SortingTheHand(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    for (auto _ : state) {
        rummy::GameController::Instance()->ArrangeOptimalHand(rummy::AceRankMeldMode::AceLow);
        World::Current().Step();
    }
}
BENCHMARK(SortingTheHand)->Iterations(240)->Unit(benchmark::kMicrosecond);

// Draws the same frame in turns by the painter and by the library alone, which shares the machine's moods
// fairly between them. `overLibrary` is to stay below 1.5.
void DrawingOverLibrary(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    ui::ScenePainter& painter = *ui::ScenePainter::Instance();
    std::vector<Call> calls;
    painter.Draw();
    World::Current().MarkChanged();
    recorded = &calls;
    painter.Draw();
    recorded = nullptr;

    SDL_Renderer* renderer = drawnBy;
    std::vector<double> own, bare;
    for (auto _ : state) {
        const double start = CpuSeconds();
        World::Current().MarkChanged();
        painter.Draw();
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
