#pragma once

#include "server/match/MatchState.h"

namespace server {

struct Player;

// Returns the setup from data/tutorials.json if this is one of the player's first games at a plain table.
// The client leads the player through these games card by card, so they are played against the bot. There is
// none for a player who has skipped the lessons.
std::optional<MatchSetup> TutorialFor(const Player& player, const TableOffer& table);

}
