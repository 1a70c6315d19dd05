#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace cardGames {

// A playing card, written everywhere as two characters: rank, then suit ("0H" is the Ten of Hearts). It is a
// value type, so two cards of the same suit and rank are equal. A default-constructed card means "no card".
class Card {
public:
    enum SuitType : std::int32_t { Clubs, Diamonds, Hearts, Spades, Joker };

    // The Ace is always stored high. Code that counts it low does so in its comparisons.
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
    constexpr Card(SuitType suit, RankType rank) : suit(suit), rank(rank) {}
    explicit Card(std::string_view code);

    static SuitType ParseSuitChar(char code);

    bool IsNone() const { return rank == RankType{}; }
    bool IsJoker() const { return suit == Joker; }

    std::string ToString() const;
    int GetHashCode() const { return rank + 100 * suit; }
    bool operator==(const Card&) const = default;

    SuitType suit{};
    RankType rank{};
};

// These return the one-character code, or an empty text for an invalid rank or suit.
std::string SingleChar(Card::RankType rank);
std::string SingleChar(Card::SuitType suit);

}
