/*
 * Defines how the kinds of goods are read, named and compared, and enters them in the registry.
 * Each kind can take its values from JSON, by member name, or from a message, by field position;
 * kinds that have no message form throw an Error there. Comparisons first check that both goods
 * are of the same kind, then let GoodKind compare what it knows, and last compare the kind's own
 * fields.
 */
#include "features/framework/goods/GoodKinds.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/goods/TileTypes.h"

namespace features::framework {

namespace {

// The variable exists for its initializer, which adds the kinds before the program first uses this
// unit's code. A new kind has to be put in this list to be registered here.
[[maybe_unused]] const bool registered = GoodsRegistry::Add<
    GoodAdditionalCoins, GoodAdsRemoval, GoodAvatarItem, GoodBag, GoodBingoBooster, GoodBingoItem, GoodBoard,
    GoodBooster, GoodBoosterAlt, GoodCardDeckSkin, GoodCoins, GoodCollectiblePack, GoodCollectiblesBooster,
    GoodCraftingShields, GoodCraftingSpins, GoodCraftingTokens, GoodCrown, GoodDice, GoodEnergy, GoodFake,
    GoodGameItem, GoodGem, GoodGemAlt, GoodLootBox, GoodMGAP, GoodMonopolyPrisonBreak, GoodMonopolyRoll,
    GoodPicker, GoodPiggyCoins, GoodSnLRegularRoll, GoodTicket, GoodTopicalHeart, GoodVoucher, GoodXP>();

DateTime InHundredYears()
{
    // 36525 days are 100 years of 365.25 days. The date stands in for "no expiry", so that code
    // comparing dates needs no special case.
    return DateTime::LocalNow() + TimeSpan::FromDays(36525);
}

std::string WithoutQuotes(const Json& value)
{
    const std::string text = value.Text();
    const size_t first = text.find_first_not_of('"');
    // Only quotes at the ends are removed, those inside stay. For "ab" in quotes, first is 1 and
    // the last other character is at 2, so 2 characters are taken; a text of nothing but quotes
    // gives an empty one.
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of('"') + 1 - first);
}

}

void GoodAdditionalCoins::ParseFromJson(const Json& good)
{
    id = good["id"].Int();
    // The amount is the sum of two parts: 500 in "oc" and 200 in "ac" give 700.
    quantity = good["eDa"]["oc"].Long() + good["eDa"]["ac"].Long();
}

bool GoodBag::Equals(const TollgroveGood& other) const
{
    // The cast gives null for a good of another kind, which makes the result false before rarity
    // is read.
    const auto* bag = dynamic_cast<const GoodBag*>(&other);
    return bag && GoodKind::Equals(other) && rarity == bag->rarity;
}

void GoodBag::ParseFromJson(const Json& good)
{
    id = good["id"].Int();
    quantity = good["quy"].Long();
    rarity = good["ter"].Int();
}

void GoodBag::ParseFromParam(const CompositeParam& good)
{
    quantity = good.GetLong(paramQuantity);
    id = good.GetInt(3);
    rarity = good.GetInt(4);
}

std::string GoodBingoBooster::GoodName() const
{
    switch (id) {
    case boosterBlockBreakerId:
        return "booster_blockBreaker";
    case boosterMagnetId:
        return "booster_magnet";
    case boosterJokerId:
        return "booster_joker";
    // An unknown booster has an empty name, so callers must be ready for that.
    default:
        return {};
    }
}

void GoodCardDeckSkin::ParseFromJson(const Json& good)
{
    const Json& addresses = good["cDASs"];
    id = good["id"].Int();
    // A deck is a single thing, so the quantity is fixed and not read from the data.
    quantity = 1;
    name = WithoutQuotes(good["cDNe"]);
    bundleAddress = WithoutQuotes(addresses["bue"]);
    inventoryViewAddr = WithoutQuotes(addresses["iny"]);
    goodsViewAddr = WithoutQuotes(addresses["gVw"]);
    inventoryTitleAddr = WithoutQuotes(addresses["tie"]);
    backPlayerCards = WithoutQuotes(addresses["cDOBSe"]);
}

void GoodCardDeckSkin::ParseFromParam(const CompositeParam&)
{
    throw Error("a message can't bring a card deck");
}

void GoodCoins::ParseFromJson(const Json& good)
{
    // The common fields are read by the base first; this kind only adds its own. A missing factor
    // counts as 1, which leaves an amount unchanged when multiplied.
    GoodKind::ParseFromJson(good);
    crossedQuantity = good["cQuy"].Long();
    factor = good["far"].Float(1);
}

std::string GoodCollectiblePack::GoodName() const
{
    // The highest rarity is part of the name: a joker pack with maxRarity 5 is called nameJoker
    // followed by 5.
    return Format("{0}{1}", isJoker ? nameJoker : goodsName, maxRarity);
}

bool GoodCollectiblePack::Equals(const TollgroveGood& other) const
{
    const auto* pack = dynamic_cast<const GoodCollectiblePack*>(&other);
    // The numbers of cards and bonuses are not compared here, so packs that differ only in those
    // can be equal.
    return pack && GoodKind::Equals(other) && packId == pack->packId && albumId == pack->albumId &&
           maxRarity == pack->maxRarity && isJoker == pack->isJoker;
}

void GoodCollectiblePack::ParseFromJson(const Json& good)
{
    quantity = good.Need<int64_t>("quy");
    id = packId = good["id"].Int();
    albumId = id != 0 ? 1 : 0; // the server names no album
    numCardInPack = good["cQy"].Int();
    maxRarity = good["cMRy"].Int();
    maxRarityNumCards = good["qCMRy"].Int();
    numberOfBonusCards = good["nCb"].Int();
    rarityManiaBonus = good["rMb"].Int();
    isJoker = good["iJr"].Int() == 1;
    isBingo = good["iBo"].Int() == 1;
}

void GoodCollectiblePack::ParseFromParam(const CompositeParam& good)
{
    quantity = good.GetLong(paramQuantity);
    // The fields from here on are optional and fall back to 0, so a shorter message still gives a
    // pack.
    numCardInPack = good.TryGetInt(2, 0);
    maxRarity = good.TryGetInt(3, 0);
    maxRarityNumCards = good.TryGetInt(4, 0);
    albumId = good.TryGetInt(5, 0);
    id = good.TryGetInt(6, 0);
    numberOfBonusCards = good.TryGetInt(7, 0);
    rarityManiaBonus = good.TryGetInt(8, 0);
    isJoker = good.TryGetInt(9, 0) != 0;
}

std::string GoodCraftingTokens::GoodName() const
{
    constexpr std::string_view sizes[] = {"_low", "_mid", "_high"};
    // Id 1 gives the ending "_mid". The range check keeps other ids from reading past the array;
    // they get the bare name.
    return std::string(goodsName) + std::string(id >= 0 && id < 3 ? sizes[id] : "");
}

std::string GoodFake::GoodName() const
{
    return std::string(TileTypes::OfFakeGood(id));
}

void LevelGood::ParseFromJson(const Json& good)
{
    quantity = good["quy"].Long();
    id = good["id"].Int();
    // Without extra data, isLevelUp and newBalance keep the values they had.
    if (!good["eDa"])
        return;
    const Json extra = good.NeedObject("eDa");
    isLevelUp = extra["lUp"].Bool();
    // Here -1 means that no balance was sent. A balance of 0 is a real one and is stored.
    if (const int balance = extra["bae"].Int(-1); balance != -1)
        newBalance = balance;
}

void LevelGood::ParseFromParam(const CompositeParam&)
{
    throw Error("this kind of good is not supported in messages");
}

void GoodLootBox::ParseFromJson(const Json& good)
{
    quantity = good["quy"].Long();
    id = good["id"].Int();
}

bool GoodVoucher::Equals(const TollgroveGood& other) const
{
    const auto* voucher = dynamic_cast<const GoodVoucher*>(&other);
    return voucher && GoodKind::Equals(other) && tableFilterData == voucher->tableFilterData &&
           entryCost == voucher->entryCost && expiryDateTime == voucher->expiryDateTime &&
           voucherType == voucher->voucherType;
}

void GoodVoucher::ParseFromJson(const Json& good)
{
    const double secondsLeft = good["tLt"].Double();
    // The id may come under either name, and the larger one wins: "id" 0 with "vId" 12 gives 12.
    id = std::max(good["id"].Int(), good["vId"].Int());
    // The server sends the time left, not a date, so it is added to the local time at the moment
    // of parsing. Zero or less means that the voucher doesn't expire.
    expiryDateTime =
        secondsLeft > 0 ? DateTime::LocalNow() + TimeSpan::FromSeconds(secondsLeft) : InHundredYears();
    entryCost = good["vae"].Long();
    quantity = good["quy"].Long();
    // The present type is passed as the fallback, so a voucher without "vTe" keeps it.
    voucherType = good["vTe"].Text(voucherType);
    // Goods outside the features have the filter's entries in the voucher itself.
    tableFilterData = framework::TableFilterData::Parse(good["dFr"] ? good["dFr"] : good);
}

void GoodVoucher::ParseFromParam(const CompositeParam& good)
{
    quantity = good.GetInt(paramQuantity);
    id = good.GetInt(paramId);
    // No expiry is read from a message, so such a voucher gets the same far date as one without a
    // time limit.
    expiryDateTime = InHundredYears();
    entryCost = good.TryGetLong(paramEntryCost, 0);
    tableFilterData = framework::TableFilterData::Parse(good);
}

}
