#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace cardGames {

// Decides how many features get a panel beside the game, where space is limited. Remote settings may change
// the number, and the order that the features' descriptions give. A change of the settings affects only
// instances that are created afterwards.
class MetaFeatureService {
public:
    enum class PlayerGameState : int32_t { Lobby = 1, InGame, EndGame };

    MetaFeatureService();

    int32_t GetAllowedPanelsByState(PlayerGameState state) const;
    // Returns the numbers of the panels, the first one first, or nullopt if the settings give no order.
    std::optional<std::vector<int>> GetGameStatePanelPriorities(PlayerGameState state) const;

private:
    // The settings may describe the table alone. The results then have the built-in panels.
    bool IsConfigured(PlayerGameState state) const;
    const Json& ConfigOf(PlayerGameState state) const; // missing if there is none

    Json m_config;
};

}
