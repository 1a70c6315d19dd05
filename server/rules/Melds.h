#pragma once

#include "server/rules/Card.h"

namespace server {

// Gin counts the ace below the two only. In Rummy 51 it may also follow the king.
enum class Aces { Low, LowOrHigh };
enum class Side { Left, Right };

constexpr size_t smallestMeld = 3;
constexpr size_t largestSet = 4;
constexpr size_t longestRun = 13;

bool IsSet(const Cards& cards);
// Returns the rank that the first card stands for, if the cards form a run in the given order. A run rises
// from left to right and has at least two cards that are no jokers.
std::optional<int> StartOfRun(const Cards& cards, Aces aces);
bool IsMeld(const Cards& cards, Aces aces);

// Returns the meld with the cards added at one end, if that is a meld of the same kind. Sets grow on the
// right only.
std::optional<Cards> Extended(const Cards& meld, const Cards& cards, Side side, Aces aces);

}
