// Decides where the promotional rooms stand among the lobby's rooms, and which room opens first.
#pragma once

#include "cardGames/models/World.h"

namespace rummy {

class RummyModelManager;

// Replaces the model's promotional worlds with those of the marketing locations "R1" and "R2", and numbers
// all worlds from 1. Returns the number of the world to show first.
int CreatePromoRooms(RummyModelManager& model);

// Whether the player can sit at none of the world's regular tables. An unknown world counts as locked.
bool AreAllTablesLocked(const RummyModelManager& model, const std::string& worldId);

}
