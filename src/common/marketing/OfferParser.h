#pragma once

#include "common/marketing/IMSPODynamicContent.h"
#include "common/store/Cashier.h"

namespace common {

class IMSInteractionZone;

// Parses the store and the offers that marketing brings. Missing members read as 0, empty or none.
class OfferParser {
public:
    static std::shared_ptr<Cashier> ParseCashier(const Json& store);
    static std::shared_ptr<Cashier> ParseCashierMES(const Json& store); // the older format, with coins only
    static IMSPODynamicContent ParsePODynamicContent(const Json& offer);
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
