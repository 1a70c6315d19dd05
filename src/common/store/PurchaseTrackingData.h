#pragma once

#include <memory>
#include <string>

namespace common {

struct IMSActionValue;

// Tells the server which offer led to a purchase.
struct PurchaseTrackingData {
    std::string imsMetaData{};
    std::string imsOriginMetaData{};
    std::shared_ptr<IMSActionValue> imsActionValue{};
    int popupIndex = 0;
    std::string clientMetaData{};
};

}
