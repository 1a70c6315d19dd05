// What the program costs while the player only looks at it, with all features on and without a graphics card:
// the share of one core that a resting lobby takes (goal: under 10 %), and other screens where players linger
// (goal: under 25 %). All threads count, and the local server too.
#include "TimedFrames.h"
#include "app/driver/Driver.h"
#include "common/popups/PopupManager.h"
#include "engine/content/Assets.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "server/LocalServer.h"

#include <gtest/gtest.h>

#include "support/WirePlayer.h"

using namespace rummy;

namespace {

constexpr const char* table = "13";

void Measure(app::Driver& game, const char* name, double seconds)
{
    int drawn = 0;
    game.WrapFrames([&](const std::function<void()>& step) {
        step();
        if (ui::ScenePainter::Instance()->Draw()) {
            ++drawn;
            drawCalls::FinishFrame();
        }
    });
    game.Run(2); // the first frames still make textures
    drawn = 0;
    const double start = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID);
    game.Run(seconds);
    const double cpu = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID) - start;
    game.WrapFrames([](const std::function<void()>& step) { step(); });
    std::printf("%-30s %5.1f %% of a core, %4.1f frames drawn a second\n", name, cpu / seconds * 100,
                drawn / seconds);
}

void CloseAllPopups(app::Driver& game)
{
    for (int quiet = 0; quiet < 10; ++quiet) {
        if (PopupManager::Instance()->IsPopupShown()) {
            PopupManager::Instance()->RemoveAllPopups();
            quiet = 0;
        }
        game.Run(1);
    }
}

}

int main()
{
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::content::SetAssetsFolder(ASSETS);
    engine::content::SetMadeAssetsFolder(MADE_ASSETS);
    app::Driver game{{.width = 1600, .height = 900, .artCache = MADE_ASSETS "/../art"}};
    game.Start({.level = 20, .features = {"all"}, .campaigns = {"everyday"}});
    game.Wait("Lobby Canvas");
    game.WaitGone("WelcomeOverlay");
    CloseAllPopups(game);
    Measure(game, "lobby", 60);
    const std::tuple<const char*, const char*, const char*> screens[] = {
        {"album", "AlbumButton", "CollectiblesPopup/Book/Album/Sets"},
        {"season's road", "LeftPanel/BattlePassButton", "BattlePassPopupView"},
        {"piggy bank", "PiggyHeaderView", "PiggyPopup"},
    };
    for (const auto& [name, button, screen] : screens) {
        game.Click(button);
        game.Wait(screen);
        game.Run(3); // until it has opened
        Measure(game, name, 32);
        CloseAllPopups(game);
    }

    game.Server().PrepareMatch({.firstMover = server::West, .waitsForPerson = true});
    server::WirePlayer opponent(game.Server(), {.level = 20, .coins = 1'000'000});
    opponent.Join(std::stoi(table));
    TableJoiner::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch(table));
    game.Wait("OpenChat");
    game.WaitUntil([&] { return opponent.IsToMove(); }, "the opponent's turn");
    game.Run(3); // the end of the deal
    Measure(game, "table, the opponent thinks", 10);
    while (opponent.IsToMove())
        opponent.PlayLikeTheBot();
    game.Run(3); // the opponent's move
    Measure(game, "table, the player's own turn", 8);
    game.Click("RulesButton");
    game.Wait("GameRulesPopup");
    Measure(game, "the rules over the table", 6);
}
