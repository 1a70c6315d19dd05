#pragma once

#include "rummy/rules/GameType.h"
#include "rummy/rules/Meld.h"

#include <array>

namespace rummy {

// Lists the melds that a hand can form, whatever its order; the finders choose among them. A joker may stand
// at any place, also for a card that the hand holds, because another meld may need that card. A meld takes
// the hand's first joker before its second. The order matters, since it decides between equally good
// arrangements.
class MeldBuilder {
public:
    MeldBuilder(const CardsList& hand, GameType gameType);

    // By suit, and then by the lowest card. A joker lies at the lower end only of a run up to the King or the
    // Ace. In Rummy 51, Queen, King and a joker are therefore listed with the joker at either end.
    std::vector<Meld> GetRuns() const;
    std::vector<Meld> GetSets() const; // by rank, Aces first

private:
    void GrowRun(CardsList& run, std::size_t jokers, Card::SuitType suit, int nextOrder,
                 std::vector<Meld>& runs) const;

    // Which cards the hand holds, by their order in a run: an Ace comes first, and also last.
    using Suit = std::array<bool, Card::Ace + 1>;

    std::array<Suit, 4> m_suits{};
    CardsList m_jokers; // each once
    int m_highestOrder;
};

}
