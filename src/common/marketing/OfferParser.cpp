/*
 * Builds the store and single offers from JSON, leaving goods lists to ModelParser and action
 * values and view limits to IMSModelParser. It keeps no state, so the results depend only on the
 * JSON passed in.
 */
#include "common/marketing/OfferParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSModelParser.h"
#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace common {

namespace {

std::shared_ptr<CashierItem> ParseCashierPackage(const Json& package)
{
    auto item = std::make_shared<CashierItem>();
    item->id = NeedObject(package, "a package of the store")["pId"].Text();
    item->price = package["cot"].Text();
    item->externalId = package["aSd"].Text();
    item->bonus = package["dit"].Int();
    // One tag carries both marks, so a package can't have both.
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
    // A package's own JSON isn't read for the version, so it is copied from the store once that is
    // known.
    for (const auto& package : cashier->cashierPackages)
        package->storeVersion = cashier->cashierVersion;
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

IMSPODynamicContent OfferParser::ParsePODynamicContent(const Json& offer)
{
    // The newer list is used if present, otherwise the plain one. A former price in the reply wins
    // over a computed one. Without it, a cost of 5 at 50 percent off gives 5 / 0.5 = 10. The
    // discount must be present for this: its default of -1 would otherwise yield a former price
    // below the cost.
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
