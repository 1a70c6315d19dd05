#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"

#include <algorithm>

namespace cardGames {

// How a match has ended. In all but the first case the loser has caused the end. A match that is called off
// has neither winner nor loser. The server counts them in this order.
enum class EndingKind { Played, Quit, Absence, Time, CalledOff };

ENUM_NAMES(EndingKind, Played, Quit, Absence, Time, CalledOff)

inline EndingKind ReadEndingKind(const Json& number)
{
    return EndingKind(std::clamp(number.Int(), 0, int(EndingKind::CalledOff)));
}

}
