/*
 * Turns one entry of a goods list into a name and an explanation, and a whole list into rich text
 * of coins and icons. Find makes sure that LocalDataController holds the content's texts and then
 * calls Of, which picks a record by the key from KeyOf and lets Fill put the entry's numbers into
 * it. OfPrize and Everything need no such texts: they work with coin amounts and Icons. KeyOf,
 * IconOf and Fill read element 0 of the type's vector, so the entry must really hold that type.
 */
#include "common/goods/GoodsText.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/goods/TooltipGoodsData.h"
#include "common/services/LocalDataController.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace common {

namespace {

using Type = GoodsListType;

constexpr int aceRarity = 6;

// Selects a record of the tooltip texts. An empty type matches any.
struct TextKey {
    std::string id;
    std::string type{};
};

// Ids start at 1, so 2 gives "booster_magnet" for a bingo booster. The lower bound keeps 0 from
// reading before the list. An unknown id is logged and gives an empty string, which matches a
// record of any type in Of and makes IconOf fall back on the kind's name.
std::string BoosterType(int id, std::initializer_list<const char*> types, std::string_view kind)
{
    if (id >= 1 && size_t(id) <= types.size())
        return types.begin()[id - 1];
    LogError(Format("There is no {0} with the id {1}", kind, id));
    return {};
}

TextKey KeyOf(const IMSGoodsList& entry, Type type)
{
    switch (type) {
    case Type::Vouchers:
        return {"V", entry.vouchers[0].voucherType};
    case Type::Items:
        return {"I", std::to_string(entry.inventoryItems[0])};
    case Type::FakeGoods:
        return {entry.fakeGoods[0].id};
    case Type::Packs:
        return {entry.packs[0].isJoker ? "KW" : "K"};
    case Type::Decks:
        return {"CD", "Deck"};
    case Type::TopicalPoints:
        return {"TI"};
    case Type::LootBoxes:
        return {"CT"};
    case Type::BingoBoosters:
        return {"BB",
                BoosterType(entry.bingoBoosters[0].id,
                            {"booster_blockBreaker", "booster_magnet", "booster_joker"}, "BingoBooster")};
    case Type::CollectiblesBooster:
        return {"CB", BoosterType(entry.collectiblesBoosters[0].id,
                                  {"card_boom", "guaranteed", "rarity_mania", "wild_boost", "ace_boost"},
                                  "CollectiblesBooster")};
    default:
        // TopicalPoints and LootBoxes are handled above because CodeOf is empty for them.
        return {std::string(IMSGoodsList::CodeOf(type))};
    }
}

// Returns the name of the entry's icon in the style's sheet "goods". Some kinds have one for each sort.
std::string IconOf(const IMSGoodsList& entry, Type type)
{
    const bool hasSorts = type == Type::BingoBoosters || type == Type::CollectiblesBooster;
    // Only a booster's key type is also an icon name. For Items it would be the item's number.
    if (const std::string sort = hasSorts ? KeyOf(entry, type).type : ""; !sort.empty())
        return sort;
    if (type == Type::Packs && entry.packs[0].isJoker)
        return "WildCard";
    if (type == Type::Vouchers && entry.vouchers[0].voucherType == "P")
        return "FriendsVoucher";
    return engine::NameOf(type);
}

// Returns how long vouchers are valid, or nothing for those without an end, which are dated a century ahead.
// An offer was read some time ago, so a part of a day or an hour counts as a whole one.
std::string TermOf(const VouchersGroup& vouchers)
{
    constexpr int64_t hour = 60 * 60;
    constexpr int64_t day = 24 * hour;
    const int64_t seconds = DateUtils::TotalSeconds(vouchers.EarliestExpireTime());
    if (seconds <= 0 || seconds > 10 * 365 * day)
        return {};
    // Exactly 24 hours still count in hours. 90000 seconds, which are 25 hours, round up to 2
    // days; 5000 seconds round up to 2 hours.
    const int64_t unit = seconds > day ? day : hour;
    return Format("\nValid for {0}.", wording::Duration((seconds + unit - 1) / unit * unit));
}

// Arguments fill the record's placeholders by position, so their order here is a contract with the
// content. Only bodies made by `texts` are formatted; headers, bodySpecial and the bodies of Items
// and FakeGoods go out unchanged.
GoodsText Fill(const TooltipGoodsData& record, const IMSGoodsList& entry, Type type)
{
    // A record may have only one form of each text.
    const auto headerFor = [&](bool single) {
        return single || record.headerMulti.empty() ? record.header : record.headerMulti;
    };
    const auto texts = [&](bool single, const auto&... arguments) {
        return GoodsText{
            headerFor(single),
            Format(single || record.bodyMulti.empty() ? record.body : record.bodyMulti, arguments...)};
    };
    switch (type) {
    case Type::Vouchers: {
        const VouchersGroup& vouchers = entry.vouchers[0];
        GoodsText text = texts(vouchers.Count() == 1, wording::ShortAmount(vouchers.vouchersValue));
        // The term starts with a line break, so it gets a line of its own.
        text.explanation += TermOf(vouchers);
        return text;
    }
    case Type::Packs: {
        const PackModel& pack = entry.packs[0];
        if (pack.isJoker)
            return texts(pack.quantity == 1, GoodsText::Stars(pack.maxRarity));
        if (pack.numCardInPack == 0) // The features' servers don't send it.
            return {headerFor(pack.quantity == 1), record.bodySpecial};
        return texts(pack.quantity == 1, pack.numCardInPack, pack.maxRarityNumCards,
                     GoodsText::Stars(pack.maxRarity));
    }
    case Type::Decks:
        return texts(true, entry.decks[0].name);
    case Type::AdditionalCoins: {
        const AdditionalCoins& coins = entry.additionalCoins[0];
        if (coins.isValueSet)
            return {record.header, record.bodySpecial};
        const bool isSum = coins.type == AdditionalCoins::ACType::Sum;
        return texts(coins.nGames == 1, coins.percentage, isSum ? "Sum" : "Max", coins.nGames);
    }
    case Type::RemoveAds:
        // The duration is in minutes and wording::Duration takes seconds: 1440 gives 86400, one
        // day. Widening first makes the multiplication run in 64 bits.
        return texts(true, entry.removeAds[0].duration == RemoveAds::permanentDuration
                               ? "Lifetime"
                               : wording::Duration(int64_t(entry.removeAds[0].duration) * 60));
    case Type::Items:
    case Type::FakeGoods:
        return {record.header, record.body};
    default:
        // Kinds without a count, such as LootBoxes, have an amount of 1 and so get the single
        // form.
        return texts(entry.GetAmount() == 1);
    }
}

}

std::optional<GoodsText> GoodsText::Of(const IMSGoodsList& entry, GoodsListType type)
{
    // Guards the reads of element 0 in KeyOf and Fill.
    if (entry.CountOfGoods() == 0)
        return std::nullopt;
    const TextKey key = KeyOf(entry, type);
    const auto records = TooltipGoodsData::Parse(LocalDataController::Instance()->goodsTexts);
    const auto find = [&](std::string_view wanted) {
        return std::ranges::find_if(records, [&](const TooltipGoodsData& each) {
            return each.id == key.id && (wanted.empty() || each.type == wanted);
        });
    };
    auto record = find(key.type);
    // The empty type then takes the first record with the id "I".
    if (record == records.end() && type == Type::Items) // It has no name of its own.
        record = find({});
    return record == records.end() ? std::nullopt : std::optional(Fill(*record, entry, type));
}

void GoodsText::Find(const IMSGoodsList& entry, GoodsListType type, const Owner* owner, Found found)
{
    if (!LocalDataController::Instance()->goodsTexts.IsEmpty())
        return found(Of(entry, type));
    // Copies the entry, because the caller's list may be gone when the file arrives. After a
    // failure goodsTexts stays empty, so the next call loads again.
    const auto loaded = [entry, type, found = std::move(found)](bool success, const Json& texts) {
        if (success)
            LocalDataController::Instance()->goodsTexts = texts;
        found(success ? Of(entry, type) : std::nullopt);
    };
    RemoteAssetManager::Instance()->LoadJSON(
        "GoodsData.json", RemoteAssetManager::CacheRefreshInterval::EveryDay, owner, loaded);
}

std::string GoodsText::OfPrize(const IMSGoodsList& prize)
{
    return OfPrize(prize, wording::ShortCoins(prize.CoinsValue()));
}

// Coins win: goods beside them are left out, unlike in Everything.
std::string GoodsText::OfPrize(const IMSGoodsList& prize, std::string coins)
{
    return prize.CoinsValue() > 0 ? coins : Icons(prize);
}

std::string GoodsText::Everything(const IMSGoodsList& goods)
{
    const std::string coins = goods.CoinsValue() > 0 ? wording::ShortCoins(goods.CoinsValue()) : "";
    const std::string others = Icons(goods);
    return coins + (coins.empty() || others.empty() ? "" : " ") + others;
}

// Adds up only neighbours with the same icon. Packs of 2 and 3 with a joker between them give
// three icons, not a merged 5, since the entries keep their order.
std::string GoodsText::Icons(const IMSGoodsList& goods)
{
    std::vector<std::pair<std::string, int64_t>> icons;
    for (const auto& [type, entries] : goods.GetGoodsTypeList()) {
        for (int i = 0; i < entries; ++i) {
            const IMSGoodsList entry = goods.Entry(type, i);
            // An item entry holds an id, which GetAmount would return as if it were an amount:
            // item 57 would show as 57 pieces.
            const int64_t amount = type == Type::Items ? 1 : entry.GetAmount();
            const std::string name = IconOf(entry, type);
            if (!icons.empty() && icons.back().first == name)
                icons.back().second += amount;
            else if (amount > 0)
                icons.emplace_back(name, amount);
        }
    }
    std::string text;
    for (const auto& [name, amount] : icons)
        text += Format("{0}<sprite=\"goods\" index={1}>{2}", text.empty() ? "" : " ", name,
                       amount > 1 ? wording::Times(double(amount)) : "");
    return text;
}

// Exactly 6 gives the ace, 5 gives five stars, and 7 is cut to six stars. Zero or less gives an
// empty text.
std::string GoodsText::Stars(int count)
{
    if (count == aceRarity)
        return "<sprite=ace>";
    std::string stars;
    for (int i = 0; i < std::min(count, aceRarity); ++i)
        stars += "<sprite=star>";
    return stars;
}

}
