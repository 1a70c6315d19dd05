#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace server {

// Something that players can buy with gems again and again, and that leads to coins: an exchange of a
// campaign, or the entry to the night climb, which has no campaign.
struct GemSale {
    std::string feature{}; // that it belongs to, or "" for an exchange at the store
    std::string campaign{};
    std::string zone{};

    std::string Name() const { return zone.empty() ? feature : zone; }
    // Returns what a player of level 20 gets who spends so many gems on it in one evening: coins, and
    // vouchers at their value. Throws an Error if the gems never run out.
    int64_t CoinsFor(int64_t gems, uint64_t seed) const;

    static std::vector<GemSale> All();
};

}
