#pragma once

#include "support/GinPlayer.h"

#include "rummy/match/GameController.h"

// The fixture of features that progress by matches of gin: it joins one, ends it, and returns to the lobby.
//
//     StartInLobby({.isTester = true}); // who may end a match
//     Join(220);
//     EndMatch();
//     BackToLobby();
class MatchScenario : public Scenario {
protected:
    using Scenario::Scenario;

    void Join(int table, server::MatchSetup setup = {}) { Join(m_player, table, std::move(setup)); }
    void Join(TablePlayer& atTable, int table, server::MatchSetup setup = {})
    {
        setup.firstMover = server::North;
        atTable.Join(table, setup);
        atTable.WaitForTurn();
    }
    // Ends the round at once. The gap is the difference in points between the players.
    void EndMatch(bool wins = true, int gap = 30)
    {
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(wins, gap);
        m_game.Wait("Results", 60);
    }
    void WaitForControl(double limit = 60)
    {
        m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results",
                         limit);
    }
    void BackToLobby()
    {
        WaitForControl();
        m_game.Click("Controls/Lobby");
        m_game.WaitGone("Results");
        WaitForLobby();
    }
    GinPlayer m_player{m_game};
};
