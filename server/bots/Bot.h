#pragma once

#include "server/rules/Round.h"

namespace server {

// What the round can decide about its match. By default it decides nothing.
struct Standing {
    static constexpr int never = 1'000'000;
    int pointsToWin = never;  // the fewest of this round with which the player to move wins the match
    bool isLastRound = false; // after it, the higher score wins
};

// What the player to move can see of a match. A bot gets nothing else.
struct SeatView {
    SeatView(const Round& round, const Standing& standing);

    const Cards& hand;
    const Cards& pile;
    const std::vector<TableMeld>& melds;
    const Cards& pickedUpByOpponent;
    const Round::Turn& turn;
    Phase phase;
    int turnsPlayed;
    size_t handSize; // at the beginning
    int knockLimit;
    bool hasOpened;
    Standing standing;
};

// How a bot plays a move.
struct Manner {
    // An inattentive bot discards any card that is in no meld. This number chooses which.
    std::optional<size_t> carelessDiscard{};
    // With more deadwood than this, the bot plays on for a better hand at the beginning of a round.
    int safeKnock = 5;
    bool waitsForGin = false; // later on, too; most people knock then
};

// Each returns a legal move. A bot keeps no state, so it can take over at any point of a turn.
Move ChooseGinMove(const SeatView& view, const Manner& manner);
Move ChooseRummy51Move(const SeatView& view, const Manner& manner);
Move ChooseBotMove(const Round& round, const Manner& manner = {}, const Standing& standing = {});

// Returns the card with that number, counted in circles, but no joker unless there is nothing else.
Card CardAt(size_t number, Cards cards);

// Returns how many cards could still turn the two into a meld, if there are that many packs and the dead
// cards are out of reach.
int CountOuts(Card first, Card second, Aces aces, const Cards& dead, int packs);

}
