#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// Cards laid off onto a meld.
template <class Cards>
struct LayOff {
    Cards card;
    std::string meldID;
    bool attachToLeft = false; // before the meld's first card, else after its last
    int order = 0;             // its place among the lay-offs

    std::string ToString() const
    {
        return card.ToString() + meldID + (attachToLeft ? "L" : "R") + std::to_string(order);
    }
};

using AddOperation = LayOff<Card>; // after a knock
using Rummy51AddOperation = LayOff<CardsList>;

}
