#pragma once

#include "server/match/MatchState.h"

namespace server {

struct Player;

// Returns the setup from data/tutorials.json if the player is due a lesson and the table is a plain one. The
// client leads the player through these games card by card, so they are played against the bot. There is none
// for a player who has skipped the lessons. A plain server gives the lessons by the count of games, as its
// clients do.
std::optional<MatchSetup> TutorialFor(const Player& player, const TableOffer& table, bool isPlain);

// Every match counts as a lesson, unless this is called after it is settled. A player's first matches alone
// postpone one: whoever has played for a while elsewhere no longer needs it.
void PostponeLesson(Player& player, bool isRummy51);
// For testers, who change the count of games. The lessons follow it from there on.
void ForgetPostponedLessons(Player& player, bool isRummy51);

}
