// Plays while the server's words can't be trusted (docs/stress.md).
#include "scenarios/faults/Lies.h"
#include "scenarios/faults/PatientPlayer.h"

#include <iostream>
#include <unistd.h>

using namespace engine::aliases;

namespace {

constexpr unsigned longestRun = 300;  // real seconds, after which the program hangs
constexpr double longestWayBack = 80; // A player who could not quit would take longer to lose on time.

// Returns whether the player was at a table.
bool PlayAmongLies(int seed)
{
    constexpr int tables[] = {7, 112, 110, 4, 222, 321, 130, 131};
    SCOPED_TRACE(Format("STRESS_SEED={0}", seed));
    TestDriver game(Format("Faults/Lies-{0}", seed), {.seed = uint64_t(seed)});
    game.IgnoreErrors(""); // the client may complain as it likes
    PlaceServers(game, uint64_t(seed));
    Lies lies{uint64_t(seed)};
    PatientPlayer player(game, uint64_t(seed));
    try {
        game.Start({.campaigns = {"everyday"}});
        const bool liesAboutTheLogin = seed % 3 == 0;
        if (!liesAboutTheLogin)
            player.ReachLobby();
        game.Server().SetFaultPolicy(std::ref(lies));
        player.TryToPlay(tables[seed % std::size(tables)], 20 + 10 * (seed % 16));

        game.Server().SetFaultPolicy({});
        player.wantsToQuit = true;
        const auto end = game.Server().Now() + std::chrono::duration<double>(longestWayBack);
        player.ReachLobby();
        game.WaitUntil([&] { return game.Server().Now() < end; }, "a quick way to the lobby", 0);
    } catch (const std::exception& failure) {
        std::string told;
        for (const std::string& lie : lies.told)
            told += "\n  " + lie;
        ADD_FAILURE() << failure.what() << "\nThe server's lies:" << told;
    }
    const bool hasPlayed = player.Match().has_value();
    game.Stop();
    game.TakeProblems();
    return hasPlayed;
}

}

TEST(Faults, OfALyingServer)
{
    const int first = LengthOfRun("STRESS_SEED", 1);
    const int runs = LengthOfRun("STRESS_LIES", 6);
    int played = 0;
    for (int seed = first; seed < first + runs; ++seed) {
        std::cout << "seed " << seed << std::endl; // for a crash
        alarm(longestRun);
        played += PlayAmongLies(seed);
    }
    alarm(0);
    EXPECT_GT(played, 0);
}
