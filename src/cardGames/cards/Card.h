#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace cardGames {

// One playing card, written everywhere as two characters: rank, then suit ("0H" is the Ten of Hearts).
// A value: two cards of one suit and rank are the same card. A card made from nothing is no card.
class Card {
public:
    enum SuitType : std::int32_t { Clubs, Diamonds, Hearts, Spades, Joker };

    // The Ace is always stored high; what counts it low does so when it compares.
    enum RankType : std::int32_t {
        Two = 2,
        Three,
        Four,
        Five,
        Six,
        Seven,
        Eight,
        Nine,
        Ten,
        Jack,
        Queen,
        King,
        Ace,
        JokerSmall,
        JokerBig,
    };

    constexpr Card() = default;
    constexpr Card(SuitType suit, RankType rank) : Suit(suit), Rank(rank) {}
    explicit Card(std::string_view code);

    static SuitType ParseSuitChar(char code);

    bool IsNone() const { return Rank == RankType{}; }
    bool IsJoker() const { return Suit == Joker; }

    std::string ToString() const;
    int GetHashCode() const { return Rank + 100 * Suit; }
    bool operator==(const Card&) const = default;

    SuitType Suit{};
    RankType Rank{};
};

// The one-character codes; empty for a value that is no rank or suit.
std::string SingleChar(Card::RankType rank);
std::string SingleChar(Card::SuitType suit);

}
