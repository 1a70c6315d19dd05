#pragma once

#include <functional>
#include <string>

// The accounts that villagers seem to have. They are counted like those of people, but each person meets
// villagers who remember the matches with this person alone: the person's own account keeps them, in the
// record "villagers".
namespace server {

struct Player;
class Wallet;

// Returns the villager's level, experience and statistics as the opponent knows them. Before their first
// match they follow from the villager alone.
Player VillagerAccount(const Wallet& wallet, const Player& opponent, const std::string& name);
void ChangeVillager(const Wallet& wallet, Player& opponent, const std::string& name,
                    const std::function<void(Player&)>& change);

}
