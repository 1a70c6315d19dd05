#pragma once

#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

namespace rummy {

// Describes the daily missions to a generic lobby button.
class MissionLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(MissionLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

}
