/*
 * Names the games between which the rules for cards distinguish.
 */
#pragma once

#include <cstdint>

namespace rummy {

enum class GameType : std::int32_t {
    Gin,
    Contract, // Rummy 51
    Pellwick,
};

}
