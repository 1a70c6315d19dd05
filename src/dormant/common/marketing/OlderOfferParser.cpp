/*
 * Turns store JSON into typed offers: a store with a list of packages, and the offer of a prize
 * wheel that an interaction zone carries. The store parser runs a helper on the entries of its
 * package list. The wheel parser combines the zone's first content with its first action value.
 * Neither keeps state between calls.
 */
#include "dormant/common/marketing/OlderOfferParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSInteractionZone.h"
#include "foundation/Lists.h"

namespace common {

namespace {

std::shared_ptr<CashierItem> ParseCashierPackageMES(const Json& package)
{
    auto item = std::make_shared<CashierItem>();
    item->id = NeedObject(package, "a package of the store")["pId"].Text();
    item->price = package["cot"].Text();
    item->externalId = package["aSd"].Text();
    item->bonus = package["dit"].Int();
    // The one member "tag" feeds both flags, so a package is never both; a tag other than "1" or
    // "2" leaves both false.
    item->mostPopular = package["tag"].Text() == "1";
    item->bestValue = package["tag"].Text() == "2";
    // The quantity is read only for packages of type "C"; for others the goods list isn't touched
    // here.
    if (package["gTe"].Text() == "C") {
        item->goodsList = std::make_shared<IMSGoodsList>();
        item->goodsList->coins.push_back(package["quy"].Long());
    }
    return item;
}

}

std::shared_ptr<Cashier> OlderOfferParser::ParseCashierMES(const Json& store)
{
    if (!store)
        return nullptr;
    auto cashier = std::make_shared<Cashier>();
    cashier->cashierPackages = ReadReadable("package", store["pks"], ParseCashierPackageMES);
    cashier->cashierVersion = store["ver"].Text();
    cashier->customBundlePath = store["aPh"].Text();
    // The group that a new Cashier starts with is passed as the fallback.
    cashier->optimumGroup = store["oPId"].Int(cashier->optimumGroup);
    return cashier;
}

OlderOfferParser::SpinOffer OlderOfferParser::ParseSpinPo(const IMSInteractionZone& zone)
{
    // The entry of the goods that each field of the wheel shows.
    constexpr size_t wheelOrder[] = {0, 3, 6, 7, 10, 4, 9, 1, 11, 5, 2, 8};
    // Counts fields of the wheel, not entries of the goods: field 8 shows entry 11, as
    // wheelOrder[8] is 11.
    constexpr size_t featuredField = 8;

    SpinOffer offer;
    if (zone.dynamicContent.content.empty() || !zone.dynamicContent.content.front())
        return offer;
    const Json& content = zone.dynamicContent.content.front();
    offer.quantity = content["fQy"].Float();
    offer.cost = content["cot"].Float();
    if (const auto& values = zone.action.values; !values.empty() && values.front()) {
        offer.packageId = values.front()->value;
        offer.externalPackageId = values.front()->externalPackageId;
    }
    // The count must match exactly, because wheelOrder reaches up to entry 11. Otherwise
    // featuredAmount stays 0, while the cost and the package ids are still returned.
    if (content["gLt"].Count() == std::size(wheelOrder)) {
        for (const size_t entry : wheelOrder)
            offer.wheel.push_back(content["gLt"][entry]["quy"].Float());
        offer.featuredAmount = offer.wheel[featuredField];
    }
    return offer;
}

}
