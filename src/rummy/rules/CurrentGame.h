#pragma once

#include <cstdint>

namespace rummy {

enum class GameType : std::int32_t {
    Gin,
    Contract, // Rummy 51
    Pellwick,
};

// Where an Ace may be in a run.
enum class AceRankMeldMode : std::int32_t {
    AceLow,  // below the Two
    AceHigh, // above the King
    AceBoth, // either
};

// Returns the game at the table, which determines the value of cards and the valid runs. Without a model hub
// it is gin, so that hands can be evaluated away from a table.
GameType CurrentGameType();

AceRankMeldMode CurrentMeldMode();

}
