#pragma once

#include "rummy/models/CurrentGame.h"
#include "rummy/models/Meld.h"

namespace rummy::utils {

// Lists the melds that a hand can form, whatever its order; the finders choose among them. No meld is
// listed twice. Jokers stand in for missing cards, the hand's first joker before its second.
// The order matters, since it decides between equally good arrangements: each game has its own.
class MeldBuilder {
public:
    MeldBuilder(const CardsList& hand, models::GameType gameType);

    std::vector<models::Meld> GetRuns(models::AceRankMeldMode aceRankMeldMode) const;
    std::vector<models::Meld> GetSets() const;

private:
    void AddLongestRuns(std::vector<models::Meld>& runs, bool aceHigh) const;
    std::vector<models::Meld> GetLongestSets() const;

    CardsList m_cards; // without jokers, each card once
    CardsList m_jokers;
    bool m_isGin;
};

}
