#pragma once

#include "common/store/Cashier.h"

#include <memory>
#include <string>
#include <vector>

namespace common {

class IMSInteractionZone;

// Parses the store's older format, and offers of a wheel of coins. Missing members read as 0, empty or none.
class OlderOfferParser {
public:
    static std::shared_ptr<Cashier> ParseCashierMES(const Json& store); // It sells coins only.
    struct SpinOffer {
        float quantity = 0;
        float cost = 0;
        float featuredAmount = 0;
        std::string packageId;
        std::string externalPackageId;
        std::vector<float> wheel; // the amounts of its twelve fields; empty for any other number of goods
    };
    static SpinOffer ParseSpinPo(const IMSInteractionZone& zone);
};

}
