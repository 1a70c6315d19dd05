#pragma once

#include <cstdint>

namespace rummy {

enum class GameType : std::int32_t {
    Gin,
    Contract, // Rummy 51
    Pellwick,
};

// How an Ace may stand in a run.
enum class AceRankMeldMode : std::int32_t {
    AceLow,  // below the Two
    AceHigh, // above the King
    AceBoth, // either
};

// The game at the table, on which the worth of cards and the shape of runs depend. Without a model hub it
// is gin, so that hands can be judged away from a table.
GameType CurrentGameType();

AceRankMeldMode CurrentMeldMode();

}
