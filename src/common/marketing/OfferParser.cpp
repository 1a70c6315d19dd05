#include "common/marketing/OfferParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSModelParser.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace common {

namespace {

// Reads the package fields that both formats of the store share.
std::shared_ptr<CashierItem> ParsePackagePrice(const Json& package)
{
    auto item = std::make_shared<CashierItem>();
    item->id = NeedObject(package, "a package of the store")["pId"].Text();
    item->price = package["cot"].Text();
    item->externalId = package["aSd"].Text();
    item->bonus = package["dit"].Int();
    return item;
}

std::shared_ptr<CashierItem> ParseCashierPackageMES(const Json& package)
{
    auto item = ParsePackagePrice(package);
    item->mostPopular = package["tag"].Text() == "1";
    item->bestValue = package["tag"].Text() == "2";
    if (package["gTe"].Text() == "C") {
        item->goodsList = std::make_shared<IMSGoodsList>();
        item->goodsList->coins.push_back(package["quy"].Long());
    }
    return item;
}

std::shared_ptr<CashierItem> ParseCashierPackage(const Json& package)
{
    auto item = ParsePackagePrice(package);
    item->bestValue = package["tag"].Text() == "B";
    item->mostPopular = package["tag"].Text() == "C";
    item->imsActionValue = IMSModelParser::ParseActionValue(package["aVe"]);
    item->goodsList = ModelParser::ParseGoodsList(package["gLt"]);
    return item;
}

}

std::shared_ptr<Cashier> OfferParser::ParseCashier(const Json& store)
{
    if (!store)
        return nullptr;
    auto cashier = std::make_shared<Cashier>();
    cashier->cashierPackages = ReadReadable("package", store["pks"], ParseCashierPackage);
    cashier->cashierVersion = store["ver"].Text();
    cashier->viewLimit = IMSModelParser::ParseViewLimit(store["vLt"]);
    cashier->customBundlePath = store["src"].Text();
    cashier->optimumGroup = store["oPId"].Int();
    cashier->imsMetadata = store["mDa"].Text();
    cashier->intervalTimer = store["iTv"].Float(-1);
    cashier->trackingData = store["tDa"];
    cashier->trackImpressions = store["trg"]["iEe"].Int() == 1;
    cashier->trackClicks = store["trg"]["cEe"].Int() == 1;
    return cashier;
}

std::shared_ptr<Cashier> OfferParser::ParseCashierMES(const Json& store)
{
    if (!store)
        return nullptr;
    auto cashier = std::make_shared<Cashier>();
    cashier->cashierPackages = ReadReadable("package", store["pks"], ParseCashierPackageMES);
    cashier->cashierVersion = store["ver"].Text();
    cashier->customBundlePath = store["aPh"].Text();
    cashier->optimumGroup = store["oPId"].Int(cashier->optimumGroup);
    return cashier;
}

OfferParser::SpinOffer OfferParser::ParseSpinPo(const IMSInteractionZone& zone)
{
    // The entry of the goods that each field of the wheel shows.
    constexpr size_t wheelOrder[] = {0, 3, 6, 7, 10, 4, 9, 1, 11, 5, 2, 8};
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
    if (content["gLt"].Count() == std::size(wheelOrder)) {
        for (const size_t entry : wheelOrder)
            offer.wheel.push_back(content["gLt"][entry]["quy"].Float());
        offer.featuredAmount = offer.wheel[featuredField];
    }
    return offer;
}

IMSPODynamicContent OfferParser::ParsePODynamicContent(const Json& offer)
{
    IMSPODynamicContent content{
        .imsGoodsList = offer["gSLt"] ? ModelParser::ParseNewGoodsList(offer["gSLt"])
                                      : ModelParser::ParseGoodsList(offer["gLt"]),
        .cost = offer["cot"].Float(),
        .percentageMore = float(offer["pMe"].Int()),
        .goodsCostList = ModelParser::ParseGoodsList(offer["cGLt"]),
        .crossedCost = offer["cCot"].Float(-1),
        .percentOff = offer["cDit"].Float(-1),
    };
    // A discount of 100 % gives no former price.
    if (offer["cDit"] && content.crossedCost == -1 && content.percentOff < 100)
        content.crossedCost = content.cost / ((100 - content.percentOff) / 100);
    return content;
}

}
