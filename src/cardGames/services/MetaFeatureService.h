#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <vector>

namespace cardGames {

// What the player does beside the matches.
enum class MetaFeatures : int32_t {
    Quest,
    Topical,
    DailyMissions,
    AdHocMissions,
    Monopoly,
    Picker,
    SpecialOffer,
    BattlePass
};
ENUM_NAMES(MetaFeatures, Quest, Topical, DailyMissions, AdHocMissions, Monopoly, Picker, SpecialOffer,
           BattlePass)

// There is little room beside the game. The makers say how many features may have a panel there, and which
// come first. A change of theirs reaches services that are made after it.
class MetaFeatureService {
public:
    enum class PlayerGameState : int32_t { Lobby = 1, InGame, EndGame };

    MetaFeatureService();

    int32_t GetAllowedPanelsByState(PlayerGameState state) const;
    std::vector<MetaFeatures> GetGameStatePanelPriorities(PlayerGameState state) const;

private:
    const Json& ConfigOf(PlayerGameState state) const; // missing if there is none

    Json m_config;
};

}
