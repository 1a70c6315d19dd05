#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <vector>

namespace cardGames {

// The features that run alongside the matches.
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

// Decides which features get a panel beside the game, where space is limited. Remote settings give the
// maximum number and the priorities. A change of the settings affects only instances that are created
// afterwards.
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
