#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// Cards laid together: a run of one suit or a set of one rank, in the order in which they lie.
class Meld : public CardsList {
public:
    enum MeldType : std::int32_t { RUN, SET };

    static constexpr std::size_t minMatchedSize = 3;
    static constexpr std::size_t maxSetSize = 4;
    static constexpr std::size_t maxRunSize = 13;

    Meld(CardsList cards, MeldType type);
    // Returns the type that the cards would have as a meld.
    static MeldType GetMeldType(const CardsList& cards);

    // Melds are equal if they have the same type and the same cards, in any order. The ids are ignored.
    bool operator==(const Meld& other) const;
    // A plain list has no type to compare, so this logs a warning and compares only the cards.
    bool operator==(const CardsList& cards) const;
    bool OverlappingWith(const CardsList& other) const;

    // The same meld with the other joker.
    Meld InterchangeJoker() const;

    // For logs: "3 RUN 5H6H7H".
    std::string MeldInfo() const;

    MeldType type;
    std::string id;        // the server's; empty until it confirms the meld
    std::string rummy51ID; // this table's own, given when the meld is laid
};

}
