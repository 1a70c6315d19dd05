#pragma once

#include "rummy/rules/Cards.h"
#include "server/match/MatchState.h"
#include "support/Scenario.h"

// Plays gin through the real table, by taps and drags only, and chooses its moves from the cards that it
// sees. Whenever the table waits for the player it compares the screen with the server.
//
//     StartInLobby();
//     player.Join(7, {.firstMover = server::North, .deals = {{.north = "2S3S4S", .upCard = "5S"}}});
//     player.Pass();
//     player.Draw();
//     player.Discard("KD");
//     player.PlayMatch();
//
// Each move first waits for its turn, and returns when the server has answered it.
class GinPlayer {
public:
    enum class Turn { PassOrTake, Draw, Discard, RoundOver, MatchOver };
    enum class By { Tap, Drag }; // a discard takes two taps

    explicit GinPlayer(app::Driver& game) : m_game(game) {}

    // Asks for the table as its tile in the lobby does, and returns when the table's scene stands.
    void Join(int table, const server::MatchSetup& setup = {});

    // Returns when the player may move and the cards lie still, or when the server has ended the round.
    Turn WaitForTurn();
    // Returns when the round after the one that has just ended has been dealt.
    void WaitForNextRound();

    // --- single moves
    void Pass();
    void Draw(By by = By::Tap);
    void TakeFromPile(By by = By::Tap);
    void DrawAndDiscard();
    void Discard(std::string_view card, By by = By::Drag);
    void Knock();
    void Sort();

    // --- playing by itself, with both kinds of gesture in turns
    Turn PlayMove(); // returns what the table was waiting for
    void PlayRound();
    void PlayMatch();

    // --- what is on the screen
    rummy::CardsList Hand() const; // from left to right
    rummy::CardsList Pile() const; // from the bottom up
    int Stock() const;
    engine::Vector2 PointOn(std::string_view card) const; // of the hand, where no neighbour covers it
    engine::Vector2 StockPoint() const;
    engine::Vector2 PilePoint() const;
    void ExpectScreenEqualsServer();

    // --- what the server knows
    server::MatchState Match() const;
    server::Seat OwnSeat() const;

private:
    std::optional<Turn> CurrentTurn() const;
    void Expect(std::initializer_list<Turn> turns);
    void Take(engine::Vector2 source, By by);
    void Tap(engine::Vector2 point);
    void Drag(engine::Vector2 from, engine::Vector2 to);
    void WaitForAnswer();
    bool WantsTopOfPile() const;

    app::Driver& m_game;
    int m_moves = 0;
};

// The fixture of the scenarios at the gin table.
class Gin : public Scenario {
protected:
    using Scenario::Scenario;
    using Turn = GinPlayer::Turn;
    using By = GinPlayer::By;

    GinPlayer player{game};
};
