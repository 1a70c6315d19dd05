#pragma once

#include "engine/core/Enum.h"

namespace cardGames {

// Identifies a feature that surrounds the matches. Remote settings use the names and the numbers.
enum class MetaType {
    None,
    Challenge,
    Bingo,
    Missions,
    Monopoly = 5,
    Collectibles,
    Picker,
    Topical,
    Quest,
    Contest,
    MiniGame,
    BattlePass,
    Race,
};
ENUM_NAMES(MetaType, None, Challenge, Bingo, Missions, Monopoly, Collectibles, Picker, Topical, Quest,
           Contest, MiniGame, BattlePass, Race)

}
