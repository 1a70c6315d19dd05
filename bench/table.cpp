// A frame of the gin table in a match against the local server: what the game does for it (goal: under 1 ms),
// what sorting the hand costs (goal: far less than a frame), and what drawing costs over the bare library
// with the same triangles (goal: under 1.2 times).
#include "TimedFrames.h"
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"
#include "server/LocalServer.h"

#include <benchmark/benchmark.h>

#include <numbers>

using namespace engine;

namespace {

using rummy::TableViews;

// A match that stands at the shuffle.
// The server does not run during a measurement, so each is shorter than the connection's time-out.
struct Table {
    Table()
    {
        content::SetAssetsFolder(ASSETS);
        content::SetMadeAssetsFolder(MADE_ASSETS);
        DrawFrames(game);
        game.Start();
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        // Many of these cards fit into more than one meld, which makes the search work hardest.
        game.Server().PrepareMatch(
            {.firstMover = server::North, .deals = {{.north = "5S6S7S8S5H6H7H5D6D7D"}}});
        rummy::TableJoiner::Instance()->ConnectToTable(
            rummy::RummyModelManager::Instance()->GetSingleRummyMatch("7"));
        game.Wait("Shuffle/Halves");
        ui::ScenePainter::Instance()->Read(); // waits for the backdrop
    }

    void WaitForTurn()
    {
        game.Wait("PassKnock", "Pass");
        game.Run(1);
    }

    app::Driver game{{.width = 1920, .height = 1080, .artCache = MADE_ASSETS "/../art"}};
};

void FrameOfTheDeal(benchmark::State& state)
{
    Table table;
    TimedFrames frames(state);
    for (auto _ : state)
        frames.Run();
}
BENCHMARK(FrameOfTheDeal)->Iterations(240)->Unit(benchmark::kMicrosecond);

void FrameWhileThePlayerThinks(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    TimedFrames frames(state);
    for (auto _ : state)
        frames.Run();
}
BENCHMARK(FrameWhileThePlayerThinks)->Iterations(240)->Unit(benchmark::kMicrosecond);

// The card sweeps through the whole fan twice a second, and the melds are searched at every slot.
void FrameOfADrag(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    const Vector2 middle = Screen::FromWorld(TableViews::Hand()->Object()->Position());
    ui::Input::Instance()->Press(middle);
    TimedFrames frames(state);
    for (auto _ : state) {
        const double angle = Clock::Now() * 2 * std::numbers::pi;
        ui::Input::Instance()->MoveTo(middle + Vector2{500 * float(std::sin(angle)), 40});
        frames.Run();
    }
}
BENCHMARK(FrameOfADrag)->Iterations(240)->Unit(benchmark::kMicrosecond);

void SortingTheHand(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    for (auto _ : state) {
        rummy::HandArranger::Instance()->ArrangeOptimalHand();
        World::Current().Step();
    }
}
BENCHMARK(SortingTheHand)->Iterations(240)->Unit(benchmark::kMicrosecond);

void DrawingOverLibrary(benchmark::State& state)
{
    Table table;
    table.WaitForTurn();
    CompareWithLibrary(state);
}
BENCHMARK(DrawingOverLibrary)->Iterations(200)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
