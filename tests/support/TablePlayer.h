#pragma once

#include "cardGames/cards/CardsList.h"
#include "server/match/MatchState.h"
#include "support/Scenario.h"

namespace rummy {
class CardView;
}

// Plays through the real table of either game, by taps and drags only. Whenever the table waits for the
// player it compares the screen with the server. Each move first waits for its turn, and returns when the
// server has answered it.
class TablePlayer {
public:
    enum class Turn { PassOrTake, Draw, Discard, RoundOver, MatchOver };
    enum class By { Tap, Drag }; // a discard takes two taps

    explicit TablePlayer(app::Driver& game) : m_game(game) {}
    virtual ~TablePlayer() = default;

    bool comparesWithServer = true; // at each of the player's turns

    // Asks for the table as its tile in the lobby does, and returns when the table's scene is loaded.
    void Join(int table, const server::MatchSetup& setup = {});

    std::optional<Turn> CurrentTurn() const; // nullopt while the player has to wait
    // Returns when the player may move and the cards lie still, or when the server has ended the round.
    Turn WaitForTurn();
    // Returns when the round after the one that has just ended has been dealt.
    void WaitForNextRound();

    // --- gestures
    void Press(engine::Vector2 point); // when a press counts
    void Tap(engine::Vector2 point);
    void Drag(engine::Vector2 from, engine::Vector2 to);

    // --- single moves
    void Draw(By by = By::Tap);
    void TakeFromPile(By by = By::Tap);
    void DrawAndDiscard();
    void Discard(std::string_view card, By by = By::Drag);
    void Sort();

    // --- playing by itself, with both kinds of gesture in turns
    virtual Turn PlayMove() = 0; // returns what the table was waiting for
    void PlayRound();
    void PlayMatch();
    // Returns when the turn has just passed to the player for the given time in this match.
    void PlayUntilTurn(int turn);

    // --- what is on the screen
    rummy::CardsList Hand() const; // from left to right
    rummy::CardsList Pile() const; // from the bottom up
    int Stock() const;
    engine::Vector2 PointOn(std::string_view card) const; // of the hand, where no neighbour covers it
    static engine::Vector2 PointOn(const rummy::CardView& card);
    engine::Vector2 StockPoint() const;
    engine::Vector2 PilePoint() const;
    virtual void ExpectScreenEqualsServer();

    // --- what the server knows
    server::MatchState Match() const;
    server::Seat OwnSeat() const;

protected:
    virtual bool IsTableBusy() const { return false; }
    // Three moves make a cycle, so that takes and discards both get each gesture.
    By NextGesture() { return ++m_moves % 3 == 0 ? By::Tap : By::Drag; }
    void Expect(std::initializer_list<Turn> turns);
    void Take(engine::Vector2 source, By by);
    void WaitForAnswer();

    app::Driver& m_game;
    int m_moves = 0;
};
