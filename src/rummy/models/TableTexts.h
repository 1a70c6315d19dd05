// How the lobby's tiles and the open-table views describe a table offer.
#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

// "Gin", "Oklahoma", "Rummy 51".
std::string GameTitle(const RummySitAndGoMatch& offer);
// "You can lose 3,000", or an empty text if a loss costs no more than the buy-in. Without a limit, "Each
// point costs 20".
std::string RiskText(const RummySitAndGoMatch& offer);
// "40 points", "100 points or 5 rounds" for a match that ends with whichever comes first, or "3 rounds" for a
// match that is played over a number of rounds.
std::string GoalText(const RummySitAndGoMatch& offer);
// Adds the highest multiplier of a stars table to a rich text, if it is above 1.
std::string WithStars(const std::string& goal, float multiplier);
// The codes of three cards that stand for the game. Plain gin has several melds; the number picks one.
std::array<std::string_view, 3> EmblemCards(const RummySitAndGoMatch& offer, int number);

}
