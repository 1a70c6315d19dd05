#pragma once

#include "common/goods/IMSGoodsList.h"

#include "engine/data/Json.h"

namespace common {

struct IMSActionValue;
struct IMSViewLimit;

// A package of the store.
struct CashierItem {
    std::string ToString() const { return "[CashierItem: Id=" + m_id + "]"; }

    std::string m_id;
    std::string m_external_id; // the platform store's
    std::string m_price;       // as the server writes it
    std::string m_goods;
    int32_t m_bonus = 0; // percent, as shown
    bool m_best_value = false;
    bool m_most_popular = false;
    std::shared_ptr<IMSActionValue> m_imsActionValue;
    std::shared_ptr<IMSGoodsList> m_goodsList;
};

// The store's content. Each reply of the server brings a new one.
struct Cashier {
    int32_t m_optimum_group = 0; // the package for a player who is short of coins; 0 for none
    std::vector<std::shared_ptr<CashierItem>> m_cashier_packages;
    std::string custom_bundle_path; // empty for the built-in look
    std::string imsMetadata;
    Json trackingData;
    bool trackImpressions = false;
    bool trackClicks = false;
    std::shared_ptr<IMSViewLimit> viewLimit;
    float intervalTimer = 0; // seconds until it is fetched again; -1 when the server gives none
    std::string CashierVersion;
    std::string Layout;
};

}
