#pragma once

#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

namespace cardGames {

// Describes the quest to a generic lobby button.
class QuestLobbyButtonDataBuilder final : public BasicLobbyButtonDataBuilder {
    COMPONENT(QuestLobbyButtonDataBuilder)

private:
    bool Fill(GenericLobbyButtonData& data) override;
};

}
