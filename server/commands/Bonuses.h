#pragma once

#include "engine/data/Json.h"

namespace server {

struct Player;

// The bonuses of a player, as the login tells them.
engine::data::Json BonusesOf(const Player& player);

}
