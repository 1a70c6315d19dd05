#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/store/StorePackage.h"

#include "engine/data/Json.h"

namespace common {

struct IMSActionValue;
struct IMSViewLimit;

// A package of the store.
struct CashierItem {
    std::string ToString() const { return "[CashierItem: Id=" + id + "]"; }
    StorePackage Package() const { return {id, externalId, storeVersion}; }

    std::string id;
    std::string externalId; // the platform store's
    std::string storeVersion;
    std::string price; // as the server writes it
    std::string goods;
    int32_t bonus = 0; // percent, as shown
    bool bestValue = false;
    bool mostPopular = false;
    std::shared_ptr<IMSActionValue> imsActionValue;
    std::shared_ptr<IMSGoodsList> goodsList;
};

// The store's content. Each reply of the server brings a new one.
struct Cashier {
    int32_t optimumGroup = 0; // the package for a player who is short of coins; 0 for none
    std::vector<std::shared_ptr<CashierItem>> cashierPackages;
    std::string customBundlePath; // empty for the built-in look
    std::string imsMetadata;
    Json trackingData;
    bool trackImpressions = false;
    bool trackClicks = false;
    std::shared_ptr<IMSViewLimit> viewLimit;
    float intervalTimer = 0; // seconds until it is fetched again; -1 when the server gives none
    std::string cashierVersion;
    std::string layout;
};

}
