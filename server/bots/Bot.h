#pragma once

#include "server/rules/Round.h"

namespace server {

// What the player to move can see of a round. A bot gets nothing else.
struct SeatView {
    explicit SeatView(const Round& round);

    const Cards& hand;
    const Cards& pile;
    const std::vector<TableMeld>& melds;
    const Cards& pickedUpByOpponent;
    const Round::Turn& turn;
    Phase phase;
    size_t stockSize;
    int knockLimit;
    bool hasOpened;
};

// How a bot plays a move.
struct Manner {
    // An inattentive bot takes nothing from the pile, and does not think of what a card could still become.
    bool isAttentive = true;
    // With more deadwood than this, the bot plays on for a better hand while the stock is large.
    int safeKnock = 5;
};

// Each returns a legal move. A bot keeps no state, so it can take over at any point of a turn.
Move ChooseGinMove(const SeatView& view, const Manner& manner);
Move ChooseRummy51Move(const SeatView& view, const Manner& manner);
Move ChooseBotMove(const Round& round, const Manner& manner = {});

// Returns how many cards could still turn the two into a meld, if there are that many packs and the dead
// cards are out of reach.
int CountOuts(Card first, Card second, Aces aces, const Cards& dead, int packs);

}
