#include "common/models/ModelParser.h"

#include "common/base/Log.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSModelParser.h"
#include "foundation/Lists.h"

namespace common {

namespace {

// A larger number can only be a server error, and would exhaust the memory.
constexpr int maximumVouchers = 10'000;

const Json& NeedList(const Json& goods)
{
    if (!goods.IsArray())
        throw Error("goods that are no list");
    return goods;
}

// An address may arrive with extra quotes around it.
std::string Unquoted(const Json& value)
{
    std::string text = value.Text();
    text.erase(0, text.find_first_not_of('"'));
    text.erase(text.find_last_not_of('"') + 1);
    return text;
}

void ParseCoins(const Json& entry, IMSGoodsList& result)
{
    if (const Json& extra = entry["eDa"]) {
        result.coins.push_back(extra["oc"].Long());
        if (result.additionalCoins.empty())
            result.additionalCoins.emplace_back();
        result.additionalCoins.front().value = extra["ac"].Long();
    } else {
        result.coins.push_back(entry["quy"].Long());
        if (entry["cQuy"])
            result.crossedCoins.push_back(entry["cQuy"].Long());
    }
    result.factors.push_back(entry["far"].Float());
}

void AddAdditionalCoins(const AdditionalCoins& coins, IMSGoodsList& result)
{
    if (result.additionalCoins.empty())
        result.additionalCoins.push_back(coins);
    else
        result.additionalCoins.front() = result.additionalCoins.front() + coins;
}

PackModel ParsePack(const Json& entry)
{
    return {
        .quantity = entry["quy"].Int(),
        .numCardInPack = entry["cQy"].Int(),
        .maxRarity = entry["cMRy"].Int(),
        .maxRarityNumCards = entry["qCMRy"].Int(),
        .albumId = entry["id"].As<int>() == 0 ? 0 : 1,
        .packId = entry["id"].Int(),
        .numberOfBonusCards = entry["nCb"].Int(),
        .rarityManiaBonus = entry["rMb"].Int(),
        .isJoker = entry["iJr"].Int() == 1,
    };
}

// A tooltip's text has the code of its kind as its id, except for fake goods and wild cards.
GoodsListType TooltipType(std::string_view id, std::string_view type)
{
    if (type == "FakeGoods")
        return GoodsListType::FakeGoods;
    return IMSGoodsList::TypeOf(id == "KW" ? "K" : id);
}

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

const ModelParser* ModelParser::game = nullptr;

const std::map<std::string_view, GoodsListType> ModelParser::goodsMapping = {
    {"C", GoodsListType::AdditionalCoins},  {"K", GoodsListType::Packs},
    {"V", GoodsListType::Vouchers},         {"I", GoodsListType::Items},
    {"BM", GoodsListType::MiniGameTickets}, {"BC", GoodsListType::CoinsGood},
    {"BF", GoodsListType::FakeGoods},       {"AR", GoodsListType::RemoveAds},
    {"CD", GoodsListType::Decks},           {"AC", GoodsListType::AdditionalCoins},
    {"PH", GoodsListType::TopicalHearts},   {"G", GoodsListType::MiniGameGems},
    {"T", GoodsListType::MiniGameTickets},
};

ModelParser::GoodsPointer ModelParser::ParseGoodsList(const Json& goods)
{
    auto result = std::make_shared<IMSGoodsList>();
    for (const Json& entry : goods)
        ParseGoods(entry, *result);
    return result;
}

ModelParser::GoodsPointer ModelParser::ParseNewGoodsList(const Json& lists)
{
    auto result = std::make_shared<IMSGoodsList>();
    for (const Json& list : lists) {
        for (const Json& entry : NeedList(list))
            ParseGoods(entry, *result);
    }
    return result;
}

std::vector<ModelParser::GoodsPointer> ModelParser::ParseMultipleGoodsLists(const Json& json)
{
    return ReadEach(json["gSLt"], [](const Json& list) {
        return std::make_shared<IMSGoodsList>(IMSGoodsList() + *ParseGoodsList(NeedList(list)));
    });
}

void ModelParser::ParseGoods(const Json& entry, IMSGoodsList& result)
{
    const std::string type = NeedObject(entry, "an entry of a goods list")["gTe"].Text();
    const int quantity = entry["quy"].Int();
    if (type == "C")
        ParseCoins(entry, result);
    else if (type == "AC")
        AddAdditionalCoins(ParseAdditionalCoinsData(entry), result);
    else if (type == "K")
        result.packs.push_back(ParsePack(entry));
    else if (type == "V")
        result.vouchers.push_back(ParseVouchersGroup(entry));
    else if (type == "I")
        result.inventoryItems.push_back(entry["id"].Int());
    else if (type == "PH")
        result.topicalHearts.push_back(quantity);
    else if (type == "BF")
        result.fakeGoods.push_back({entry["id"].Text(), quantity, {}, {}, {}});
    else if (type == "BC")
        result.purchaseMission = true;
    else if (type == "BM")
        result.mgap = true;
    else if (type == "AR")
        result.removeAds.push_back(ParseRemoveAds(entry));
    else if (type == "CD")
        result.decks.push_back(*ParseCardDeckModelData(entry));
    else if (!result.AddCounted(type, entry["id"].Int(), entry["quy"].Long()))
        LogWarning("unknown good type of type: " + type);
}

AdditionalCoins ModelParser::ParseAdditionalCoinsData(const Json& entry)
{
    const int value = entry[""].Int();
    return AdditionalCoins(entry["id"].Int(), entry["quy"].Int(), value, value);
}

RemoveAds ModelParser::ParseRemoveAds(const Json& entry)
{
    return {entry["quy"].Int()};
}

LootBox ModelParser::ParseLootBox(const Json& entry)
{
    return {
        .id = entry["cId"].Int(),
        .bundleAddr = Unquoted(entry["cGVw"]),
        .possibleRewards = nullptr,
        .boxImageAddr = entry["cBPh"].Text(),
        .chestAssetId = entry["cAId"].Int(),
    };
}

std::shared_ptr<CardDeckModel> ModelParser::ParseCardDeckModelData(const Json& deck)
{
    const Json& addresses = deck["cDASs"];
    return std::make_shared<CardDeckModel>(CardDeckModel{
        .id = deck["id"].Text(),
        .bundleAddress = Unquoted(addresses["bue"]),
        .goodsViewAddr = Unquoted(addresses["gVw"]),
        .inventoryViewAddr = Unquoted(addresses["iny"]),
        .inventoryTitleAddr = Unquoted(addresses["tie"]),
        .backPlayerCards = Unquoted(addresses["cDOBSe"]),
        .name = Unquoted(deck["cDNe"]),
    });
}

std::vector<TooltipGoodsData> ModelParser::ParseGoodsData(const Json& texts)
{
    return ReadReadable("tooltip", texts["goods"], [](const Json& text) {
        TooltipGoodsData goods{
            .id = text["id"].Text(),
            .header = text["header"].Text(),
            .headerMulti = text["headerMulti"].Text(),
            .body = text["body"].Text(),
            .bodyMulti = text["bodyMulti"].Text(),
            .bodySpecial = text["bodySpecial"].Text(),
            .type = text["type"].Text(),
        };
        goods.goodsType = TooltipType(goods.id, goods.type);
        return goods;
    });
}

BonusAwarded ModelParser::ParseBonusAwarded(const Json& bonus)
{
    BonusAwarded awarded{
        .type = Bonus::BonusTypes(bonus["bTe"].Int()),
        .goodsList = ParseGoodsList(bonus["rGs"]),
        .interval = bonus["nSIl"].Int(),
        .nextStep = bonus["nSp"].Int(),
        .goodsIndex = bonus["gIx"].Int(),
        .friendsFactor = bonus["fFr"].Int(),
        .isLastOfDay = bonus["iEd"].Int(1) == 0,
    };
    if (bonus["cGs"])
        awarded.goodsList->coins.push_back(bonus["cGs"].Long());
    return awarded;
}

VouchersGroup ModelParser::ParseVouchersGroup(const Json& voucher)
{
    Log("Vouchers - ParseVouchersGroup : " + NeedObject(voucher, "a voucher").Write());

    const int secondsLeft = voucher["tLt"].Int();
    const Voucher one{
        .id = voucher[voucher["vId"] ? "vId" : "id"].Text(),
        .expireTime = DateTime::LocalNow() +
                      (secondsLeft > 0 ? TimeSpan::FromSeconds(secondsLeft) : TimeSpan::FromDays(36525)),
        .value = voucher["vae"].Int(),
    };
    VouchersGroup group;
    for (int i = std::min(voucher["quy"].Int(), maximumVouchers); i > 0; --i)
        group.AddVoucher(one);
    group.voucherType = voucher["vTe"].Text();
    const auto filter = ParseTableFilterData(voucher);
    filter->specialOnly = voucher["iSl"].Int() == 1;
    group.tableFilterData = filter;
    return group;
}

std::shared_ptr<Cashier> ModelParser::ParseCashier(const Json& store)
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

std::shared_ptr<Cashier> ModelParser::ParseCashierMES(const Json& store)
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

ModelParser::SpinOffer ModelParser::ParseSpinPo(const IMSInteractionZone& zone)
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

IMSPODynamicContent ModelParser::ParsePODynamicContent(const Json& offer)
{
    IMSPODynamicContent content{
        .imsGoodsList = offer["gSLt"] ? ParseNewGoodsList(offer["gSLt"]) : ParseGoodsList(offer["gLt"]),
        .cost = offer["cot"].Float(),
        .percentageMore = float(offer["pMe"].Int()),
        .goodsCostList = ParseGoodsList(offer["cGLt"]),
        .crossedCost = offer["cCot"].Float(-1),
        .percentOff = offer["cDit"].Float(-1),
    };
    // A discount of 100 % gives no former price.
    if (offer["cDit"] && content.crossedCost == -1 && content.percentOff < 100)
        content.crossedCost = content.cost / ((100 - content.percentOff) / 100);
    return content;
}

}
