#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

struct Card {
    static constexpr int ace = 1;
    static constexpr int king = 13;
    static constexpr int suits = 4;

    int8_t rank = 0; // 0 for a joker
    int8_t suit = 0; // also tells the two jokers apart

    bool IsJoker() const { return rank == 0; }
    auto operator<=>(const Card&) const = default;
};

using Cards = std::vector<Card>;

// A card is written as its rank and its suit: "AS", "0H" for a ten, "*J" and "$J" for the jokers. Lists have
// no separators.
std::optional<Cards> ParseCards(std::string_view text);
std::string ToText(Card card);
std::string ToText(const Cards& cards);

// Returns the cards without one copy of each of the taken ones, or nullopt if one of those is missing.
std::optional<Cards> Without(Cards cards, const Cards& taken);
int CountJokers(const Cards& cards);

}
