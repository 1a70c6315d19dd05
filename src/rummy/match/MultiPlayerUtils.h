#pragma once

#include <cstdint>
#include <string_view>

namespace rummy {

// How the game server names things at a table.
struct MultiPlayerUtils {
    // The server's number for a seat: 0 for "W", and for what is none.
    static constexpr std::int32_t TablePosLetterToInt(std::string_view letter)
    {
        return letter == "N" ? 1 : letter == "E" ? 2 : letter == "S" ? 3 : 0;
    }
};

}
