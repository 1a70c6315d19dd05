#pragma once

#include "engine/data/Json.h"

namespace server {

struct Player;
class Wallet;

// Returns the level and the statistics as the client's profile popup reads them.
engine::data::Json DescribeProfile(const Player& player, const Wallet& wallet);
// Returns only those members of an avatar that the client knows, or a missing value if it is no valid avatar.
engine::data::Json CleanAvatar(const engine::data::Json& avatar);

}
