/*
 * Classifies a campaign zone by the action number in its data, and reads what it gives from two
 * lists that are paired by position. IndexOf turns an action value into an index for PackageAt and
 * GoodsAt, which don't check its range themselves.
 */
#include "server/services/Zone.h"

#include <algorithm>

namespace server {

namespace {

// The client's numbers for the actions that the server has a part in.
constexpr int directBuy = 2;
constexpr int openTable = 17;
constexpr int claimBonus = 18;
constexpr int claimDynamicBonus = 36;
constexpr int exchange = 90;
constexpr int videoActions[] = {26, 48, 49, 50, 51, 62};

int ActionOf(const Zone& zone)
{
    return zone.data["acn"]["id"].Int();
}

}

bool Zone::IsForSale() const
{
    return ActionOf(*this) == directBuy;
}

bool Zone::IsExchange() const
{
    return ActionOf(*this) == exchange;
}

bool Zone::IsGift() const
{
    return ActionOf(*this) == claimBonus || ActionOf(*this) == claimDynamicBonus;
}

bool Zone::IsVideo() const
{
    return std::ranges::count(videoActions, ActionOf(*this)) > 0;
}

bool Zone::OpensTables() const
{
    return ActionOf(*this) == openTable;
}

Json Zone::GoodsAt(size_t index) const
{
    const Json& entry = Content()[index];
    if (entry["gSLt"]) // The prize is drawn after the purchase.
        return Json::Array();
    // A list in "gLt" wins. The number in "gds" counts only without one, and becomes coins.
    return entry["gLt"] ? entry["gLt"] : Wallet::Coins(entry["gds"].Long());
}

Service::Package Zone::PackageAt(size_t index) const
{
    return {Values()[index]["vae"].Text(), Values()[index]["ePId"].Text(), GoodsAt(index),
            Content()[index]["cGLt"]};
}

std::optional<size_t> Zone::IndexOf(const std::string& value) const
{
    if (IsVideo() && !Content().IsEmpty()) // It has one reward, and needs no action value.
        return 0;
    // The search ends with the shorter list: of three values beside two contents, the third is
    // never found. Of equal values, the first counts.
    for (size_t i = 0; i < Values().Count() && i < Content().Count(); ++i)
        if (Values()[i]["vae"].Text() == value)
            return i;
    return std::nullopt;
}

}
