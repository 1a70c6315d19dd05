#pragma once

#include "common/marketing/IMSPODynamicContent.h"
#include "common/store/Cashier.h"

namespace common {

// Parses the store and the offers that marketing brings. Missing members read as 0, empty or none.
class OfferParser {
public:
    static std::shared_ptr<Cashier> ParseCashier(const Json& store);
    static IMSPODynamicContent ParsePODynamicContent(const Json& offer);
};

}
