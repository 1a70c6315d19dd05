/*
 * Turns the server's JSON for goods, bonuses and vouchers into model objects. The list parsers
 * walk their entries and hand each to ParseGoods, which reads the entry's code and appends to the
 * one result it is given, so several lists can be gathered in the same object. ParsePrize builds
 * on that and folds the coins into one amount. Table filters differ between games, so they go
 * through the registered derived parser, which has to exist before a voucher is parsed.
 */
#include "common/models/ModelParser.h"

#include "common/base/Log.h"
#include "common/base/OrLeaveOut.h"
#include "foundation/Lists.h"

#include <numeric>

namespace common {

namespace {

// A larger number can only be a server error, and would exhaust the memory.
constexpr int maximumVouchers = 10'000;

// Returns its argument, so that the check can stand inside a loop header or a call. Anything but
// an array throws instead of passing as an empty list.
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
    // Only the quotes at both ends go; those inside stay. For a text of nothing but quotes the
    // search gives npos and everything is erased; the next line then computes npos + 1, which is
    // 0, and erases nothing from the empty text.
    text.erase(0, text.find_first_not_of('"'));
    text.erase(text.find_last_not_of('"') + 1);
    return text;
}

// Each call appends exactly one amount and one factor, so the two lists grow in step. A
// crossed-out amount is appended only where the entry has one, so its index need not match that of
// its coins.
void ParseCoins(const Json& entry, IMSGoodsList& result)
{
    if (const Json& extra = entry["eDa"]) {
        result.coins.push_back(extra["oc"].Long());
        // An extra amount of 0 creates no element, so additionalCoins stays empty unless there is
        // something to add.
        if (const int64_t more = extra["ac"].Long(); more != 0) {
            if (result.additionalCoins.empty())
                result.additionalCoins.emplace_back();
            result.additionalCoins.front().value = more;
            result.additionalCoins.front().SetIsValueSet(true);
        }
    } else {
        result.coins.push_back(entry["quy"].Long());
        if (entry["cQuy"])
            result.crossedCoins.push_back(entry["cQuy"].Long());
    }
    result.factors.push_back(entry["far"].Float());
}

// Keeps a single running element: the first entry is stored as it is, and later ones are added to
// it.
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

}

// Set by the constructor of the derived parser, and the one constructed last wins. Game()
// dereferences it without a test, so a parser must be constructed before a filter or voucher is
// read.
const ModelParser* ModelParser::game = nullptr;

// Cannot be reversed, because two codes may share a kind, as C and AC do. ParseGoods does not
// consult this table but compares the codes itself, so a new code may need an entry in both
// places.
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

// The outer value holds lists, not entries. One inner value that is no list makes the whole call
// throw, and nothing is returned.
ModelParser::GoodsPointer ModelParser::ParseNewGoodsList(const Json& lists)
{
    auto result = std::make_shared<IMSGoodsList>();
    for (const Json& list : lists) {
        for (const Json& entry : NeedList(list))
            ParseGoods(entry, *result);
    }
    return result;
}

// Keeps the lists apart where ParseNewGoodsList merges them: two inner lists give two results.
std::vector<ModelParser::GoodsPointer> ModelParser::ParseMultipleGoodsLists(const Json& json)
{
    return ReadEach(json["gSLt"], [](const Json& list) {
        return std::make_shared<IMSGoodsList>(IMSGoodsList() + *ParseGoodsList(NeedList(list)));
    });
}

// May be called repeatedly with the same result, as it only adds to it. Codes without a branch of
// their own are offered to AddCounted with their id and amount. If that declines too, the entry is
// dropped with a warning, so goods of an unknown kind do not stop the rest of the list from being
// read. An entry that is no object is an error.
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
        LogWarning("Unknown kind of goods: " + type);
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

BonusAwarded ModelParser::ParseBonusAwarded(const Json& bonus)
{
    // The coins of cGs lie outside the goods list, so ParsePrize adds them to those within it.
    return {
        .type = Bonus::BonusTypes(bonus["bTe"].Int()),
        .goodsList = ParsePrize(bonus["rGs"], bonus["cGs"].Long()),
        .interval = bonus["nSIl"].Int(),
        .nextStep = bonus["nSp"].Int(),
        .goodsIndex = bonus["gIx"].Int(),
        .friendsFactor = bonus["fFr"].Int(),
    };
}

ModelParser::GoodsPointer ModelParser::ParsePrize(const Json& goods, int64_t moreCoins)
{
    const auto prize = ParseGoodsList(goods);
    // The sum has the type of moreCoins, 64 bits, so large amounts are not narrowed. With coins of
    // 100 and 50 and moreCoins of 25, the list ends up holding just 175. A sum of 0 leaves it
    // empty, so readers must not expect a first element. The factors stay as parsed and no longer
    // match the coins by index.
    const int64_t coins = std::accumulate(prize->coins.begin(), prize->coins.end(), moreCoins);
    prize->coins.clear();
    if (coins != 0)
        prize->coins.push_back(coins);
    return prize;
}

VouchersGroup ModelParser::ParseVouchersGroup(const Json& voucher)
{
    NeedObject(voucher, "a voucher");
    // Without a positive number of seconds the voucher gets an expiry about a hundred years ahead,
    // so code that compares times needs no special case for vouchers without a limit.
    const int secondsLeft = voucher["tLt"].Int();
    const Voucher one{
        .id = voucher[voucher["vId"] ? "vId" : "id"].Text(),
        .expireTime = DateTime::LocalNow() +
                      (secondsLeft > 0 ? TimeSpan::FromSeconds(secondsLeft) : TimeSpan::FromDays(36525)),
        .value = voucher["vae"].Int(),
    };
    VouchersGroup group;
    // The group receives one copy for each unit of the amount: 3 gives three equal vouchers with
    // the same id. An amount of 0 or less gives an empty group.
    for (int i = std::min(voucher["quy"].Int(), maximumVouchers); i > 0; --i)
        group.AddVoucher(one);
    // The group's own initial type serves as the fallback when the voucher names none.
    group.voucherType = voucher["vTe"].Text(group.voucherType);
    // The conditions are members of the voucher's own object, so the whole voucher is passed as
    // the filter.
    const auto filter = ParseTableFilterData(voucher);
    filter->specialOnly = voucher["iSl"].Int() == 1;
    group.tableFilterData = filter;
    return group;
}

}
