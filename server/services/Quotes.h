#pragma once

#include "server/services/Service.h"

namespace server {

// What each player has last been told of the packages for sale. A purchase brings that, and an exchange costs
// it, even if the data have changed since, or no longer have the package. The store's record holds the
// "quotes" by the packages' products and ids. A quote also holds the "former" goods, the oldest first, and
// "until" when each was told, because a payment may be approved days after the purchase.
class Quotes {
public:
    using Package = Service::Package;
    static constexpr int64_t today = INT64_MAX;

    static void Keep(Player& player, const Package& package, int64_t now);
    static bool Has(const Player& player, const std::string& product, const std::string& id);
    // Returns the package as the player knew it when he paid.
    static Package AsTold(const Player& player, Package package, int64_t paidAt = today);
    // Returns every package with this product that the player has been told of, except those without goods,
    // which only their service can deliver.
    static std::vector<Package> Of(const Player& player, const std::string& product, int64_t paidAt);
};

}
