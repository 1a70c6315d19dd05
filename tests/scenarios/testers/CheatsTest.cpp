// The panels with which testers change the match at the table and their games in the features.
#include "support/GinPlayer.h"
#include "support/Rummy51Player.h"

using server::North;
using server::West;

namespace {

constexpr int toHundredPoints = 130;
constexpr int rummy51 = 112;

class Testers : public Scenario {
protected:
    void Start(app::Setup setup = {.level = 18})
    {
        setup.isTester = setup.testTools = true;
        StartInLobby(setup);
    }
    void OpenMenu(const std::string& panel)
    {
        game.Click("TestersMenu/Open");
        game.Click("TestersMenu/" + panel);
    }
};

}

TEST_F(Testers, ChooseHowAGinRoundEnds)
{
    const struct {
        const char* button;
        std::optional<server::Seat> winner;
        bool isGin;
        bool endsMatch;
    } results[] = {
        {"WinRoundGin", North, true, false},   {"WinRoundKnock", North, false, false},
        {"HitTheWall", std::nullopt, false, false}, {"LoseRoundKnock", West, false, false},
        {"LoseRoundGin", West, true, false},
    };
    Start();
    GinPlayer player(game);
    player.Join(toHundredPoints, {.firstMover = North});
    for (const auto& result : results) {
        SCOPED_TRACE(result.button);
        if (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
            player.TakeFromPile();
        OpenMenu("TableCheats");
        game.Click(std::string("CheatMenuPopup/") + result.button);
        game.WaitGone("CheatMenuPopup");
        player.PlayRound();
        const auto round = player.Match().round.result;
        ASSERT_TRUE(round);
        EXPECT_EQ(round->winner, result.winner);
        EXPECT_EQ(round->isGin, result.isGin);
        player.WaitForNextRound();
    }
}
