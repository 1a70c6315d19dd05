#pragma once

#include "support/TablePlayer.h"

// Plays gin, and chooses its moves from the cards that it sees.
//
//     StartInLobby();
//     player.Join(7, {.firstMover = server::North, .deals = {{.north = "2S3S4S", .upCard = "5S"}}});
//     player.Pass();
//     player.Draw();
//     player.Discard("2S");
//     player.PlayMatch();
class GinPlayer final : public TablePlayer {
public:
    using TablePlayer::TablePlayer;

    void Pass();
    void Knock();
    Turn PlayMove() override;

private:
    bool WantsTopOfPile() const;
};

// Nobody can knock in the first turns of this deal, for a test that needs some of them.
inline const server::FixedCards slowDeal{.west = "AD4S6C9HKD2S7H0SJCQD", .north = "AC3D5H7C9DJHQS2H8S0C"};

// The fixture of the scenarios at the gin table.
class Gin : public Scenario {
protected:
    using Scenario::Scenario;
    using Turn = GinPlayer::Turn;
    using By = GinPlayer::By;

    GinPlayer m_player{m_game};
};
