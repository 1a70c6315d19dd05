#pragma once

#include "rummy/rules/Cards.h"

namespace rummy {

// Cards laid off onto a meld.
template <class Cards>
struct LayOff {
    Cards Card;
    std::string MeldID;
    bool AttachToLeft = false; // before the meld's first card, else after its last
    int Order = 0;             // its place among the lay-offs

    std::string ToString() const
    {
        return Card.ToString() + MeldID + (AttachToLeft ? "L" : "R") + std::to_string(Order);
    }
};

using AddOperation = LayOff<Card>; // after a knock
using Rummy51AddOperation = LayOff<CardsList>;

}
