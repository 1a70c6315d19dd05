#pragma once

#include <string>

namespace server {

struct Player;
class Wallet;

// Returns the account that a villager seems to have. Its level, experience and statistics follow from the
// villager alone.
Player VillagerAccount(const Wallet& wallet, const std::string& name);

}
