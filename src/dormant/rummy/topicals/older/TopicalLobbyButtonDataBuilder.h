#pragma once

#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

namespace rummy {

// Describes the topical event to a generic lobby button.
class TopicalLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(TopicalLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

}
