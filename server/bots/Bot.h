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

// Each returns a legal move. A bot keeps no state, so it can take over at any point of a turn.
Move ChooseGinMove(const SeatView& view);
Move ChooseRummy51Move(const SeatView& view);
Move ChooseBotMove(const Round& round);

// Returns how many cards could still turn the two into a meld, if there are that many packs and the dead
// cards are out of reach.
int CountOuts(Card first, Card second, Aces aces, const Cards& dead, int packs);

}
