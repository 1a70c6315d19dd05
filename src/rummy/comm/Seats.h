#pragma once

#include <string_view>

namespace rummy {

// Returns the number of the seat that the game server calls "W", "N", "E" or "S". It is 0 for "W" and for
// every other text.
constexpr int SeatOf(std::string_view letter)
{
    return letter == "N" ? 1 : letter == "E" ? 2 : letter == "S" ? 3 : 0;
}

}
