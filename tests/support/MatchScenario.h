#pragma once

#include "support/GinPlayer.h"

#include "rummy/match/GameController.h"

// The fixture of features that progress by matches of gin: it joins one, ends it, and returns to the lobby.
//
//     Join(220);
//     EndMatch();
//     BackToLobby();
class MatchScenario : public Scenario {
protected:
    using Scenario::Scenario;

    void Join(int table)
    {
        player.Join(table, {.firstMover = server::North});
        player.WaitForTurn();
    }
    // Ends the round at once. The gap is the difference in points between the players.
    void EndMatch(bool wins = true, int gap = 30)
    {
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(wins, gap);
        game.Wait("Results", 60);
    }
    void WaitForControl()
    {
        game.WaitUntil([this] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results", 60);
    }
    void BackToLobby()
    {
        WaitForControl();
        game.Click("Controls/Lobby");
        game.WaitGone("Results");
        WaitForLobby();
    }
    // Signs in again after some time.
    void ComeBackAfter(double seconds)
    {
        game.Stop();
        game.Skip(seconds);
        game.Restart();
        WaitForLobby();
    }
    void Save(const std::string& name, double after = 1)
    {
        game.Run(after);
        game.Screenshot(name);
    }

    GinPlayer player{game};
};
