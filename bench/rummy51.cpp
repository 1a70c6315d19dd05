// A frame of the Rummy 51 table while a joker is dragged over the fullest meld area, where it fits nearly
// everywhere (goal: under 1 ms for the engine).
#include "TimedFrames.h"
#include "app/driver/Driver.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "server/LocalServer.h"

#include <benchmark/benchmark.h>

#include <numbers>

using namespace engine;

namespace {

// The player has drawn and holds the joker over the table. The melds are laid on the screen only.
struct FullTable {
    FullTable()
    {
        content::SetAssetsFolder(ASSETS);
        content::SetMadeAssetsFolder(MADE_ASSETS);
        DrawFrames(game);
        game.Start();
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        game.Server().PrepareMatch({.firstMover = server::North, .deals = {{.north = "*J"}}});
        rummy::TableJoiner::Instance()->ConnectToTable(
            rummy::RummyModelManager::Instance()->GetSingleRummyMatch("4"));
        game.Wait("Notice", "*draw a card");
        game.Press(game.MiddleOf("Piles/Stock"));
        game.Release();
        game.Run(1);
        rummy::TableViews::Rummy51()->RevertTableState({{"W1", "4S5S6S7S"},
                                                        {"W2", "4H5H6H"},
                                                        {"W3", "4D5D6D"},
                                                        {"W4", "4C5C6C"},
                                                        {"N5", "9S0SJS"},
                                                        {"N6", "9H0HJH"},
                                                        {"N7", "9D0DJD"},
                                                        {"N8", "9C0CJC"}},
                                                       std::nullopt);
        const auto card = rummy::TableViews::Hand()->GetCardViewFromCard(joker)->Object();
        game.Press(Screen::FromWorld(card->ToWorld({-card->Width() / 3, 0})));
        game.MoveTo(middle);
        game.Run(1);
        ui::ScenePainter::Instance()->Read(); // waits for the backdrop
    }

    const rummy::Card joker{"*J"};
    const Vector2 middle{860, 680};
    app::Driver game{{.width = 1920, .height = 1080, .artCache = MADE_ASSETS "/../art"}};
};

// The card circles over both rows once a second.
void FrameOfADrag(benchmark::State& state)
{
    FullTable table;
    TimedFrames frames(state);
    for (auto _ : state) {
        const auto angle = float(Clock::Now() * 2 * std::numbers::pi);
        ui::Input::Instance()->MoveTo(table.middle + Vector2{500 * std::sin(angle), 160 * std::cos(angle)});
        frames.Run();
    }
    state.counters["slots"] = double(rummy::Rummy51MeldManager::Instance()->GetAllHighlights().size());
}
// The server stands still meanwhile. A longer run would lose the connection, which ends the drag.
BENCHMARK(FrameOfADrag)->Iterations(240)->Unit(benchmark::kMicrosecond);

void DrawingOverLibrary(benchmark::State& state)
{
    FullTable table;
    CompareWithLibrary(state);
}
BENCHMARK(DrawingOverLibrary)->Iterations(200)->Unit(benchmark::kMicrosecond);

// This happens once, when a card is picked up.
void FindingTheDropSlots(benchmark::State& state)
{
    FullTable table;
    for (auto _ : state)
        rummy::Rummy51MeldManager::Instance()->HighlightAllMelds(table.joker);
}
BENCHMARK(FindingTheDropSlots)->Iterations(600)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
