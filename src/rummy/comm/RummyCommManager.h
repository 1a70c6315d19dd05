/*
 * Gives rummy its own type of the card games' backend connection, with typed access.
 */
#pragma once

#include "cardGames/comm/CardGamesCommManager.h"

namespace rummy {

// The main backend.
class RummyCommManager final : public CardGamesCommManager {
    COMPONENT(RummyCommManager)

public:
    static Ref<RummyCommManager> Instance() { return CommManager::Instance().As<RummyCommManager>(); }
};

}
