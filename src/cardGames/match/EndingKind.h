#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"

#include <algorithm>

namespace cardGames {

// How a match has ended. In all but the first case the loser has caused the end. A match that is called off
// has neither winner nor loser. The server counts them in this order, without the last one: some servers only
// tell that the loser has stopped playing, which means Absence or Time.
enum class EndingKind { Played, Quit, Absence, Time, CalledOff, Inactivity };

ENUM_NAMES(EndingKind, Played, Quit, Absence, Time, CalledOff, Inactivity)

inline EndingKind ReadEndingKind(const Json& number)
{
    return EndingKind(std::clamp(number.Int(), 0, int(EndingKind::CalledOff)));
}

// Tells the winner or the loser why a match has ended early. The text has no full stop, so that it can be a
// title.
std::string ReasonOf(EndingKind ending, bool isWon);

}
