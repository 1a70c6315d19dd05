#pragma once

#include "rummy/rules/GameType.h"
#include "rummy/rules/Meld.h"

namespace rummy {

// Lists the melds that a hand can form, whatever its order; the finders choose among them. No meld is
// listed twice. Jokers stand in for missing cards, the hand's first joker before its second.
// The order matters, since it decides between equally good arrangements: each game has its own.
class MeldBuilder {
public:
    MeldBuilder(const CardsList& hand, GameType gameType);

    std::vector<Meld> GetRuns() const; // with an Ace above the King only in Rummy 51
    std::vector<Meld> GetSets() const;

private:
    void AddLongestRuns(std::vector<Meld>& runs, bool aceHigh) const;
    std::vector<Meld> GetLongestSets() const;

    CardsList m_cards; // without jokers, each card once
    CardsList m_jokers;
    bool m_isGin;
};

}
