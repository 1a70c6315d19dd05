#pragma once

#include "server/match/MatchState.h"

namespace server {

struct Player;

// Returns the setup from data/tutorials.json if the player's next game is a lesson and the table is a plain
// one. The client leads the player through these games card by card, so they are played against the bot.
std::optional<MatchSetup> TutorialFor(const Player& player, const TableOffer& table);

}
