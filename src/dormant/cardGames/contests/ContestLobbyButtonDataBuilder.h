#pragma once

#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

namespace cardGames {

// Describes the contests to a generic lobby button.
class ContestLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(ContestLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

}
