// How the player quits a match.
#pragma once

#include "foundation/Callback.h"

namespace rummy {

// True from the end of a round until the next one, and after the end of the match.
bool IsRoundOver();
// True while a Rummy 51 table lays the player's last cards by itself.
bool IsGoingOut();

// Asks whether the player wants to quit, and names what it costs. Returns false, and does nothing, while the
// player goes out, and while the end of a round or of the match is shown. A match that cannot be read leads
// back to the lobby instead.
bool AskBeforeQuitting(const Callback<>& stay, const Callback<>& quit);
// The question itself, which can also be asked between two rounds.
void ShowQuitQuestion(const Callback<>& stay, const Callback<>& quit);

// The answers to it.
void StayInMatch();
void QuitMatch();

}
