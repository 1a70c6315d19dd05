#pragma once

#include "server/services/Service.h"

#include <optional>

namespace server {

// One zone of a campaign, as its file describes it (docs/marketing.md).
struct Zone {
    std::string campaign;
    std::string id;
    Json data;

    bool IsForSale() const;  // for money
    bool IsExchange() const; // for other goods
    bool IsGift() const;
    bool IsVideo() const;
    bool OpensTables() const;
    bool Sells() const { return IsForSale() || IsExchange(); }
    bool IsClaimable() const { return IsGift() || IsVideo(); }
    bool IsGiftPopup() const { return IsGift() && data["tId"].Text() == "BO"; }
    bool IsAdBreak() const { return data["tId"].Text() == "IA"; }

    const Json& Values() const { return data["acn"]["vas"]; }
    const Json& Content() const { return data["dCt"]["cot"]; }
    Json GoodsAt(size_t index) const; // is empty for a draw
    Service::Package PackageAt(size_t index) const;
    std::optional<size_t> IndexOf(const std::string& value) const;
};

}
