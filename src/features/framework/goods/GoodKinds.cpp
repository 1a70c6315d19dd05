#include "features/framework/goods/GoodKinds.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/goods/TileTypes.h"

namespace features::framework {

namespace {

[[maybe_unused]] const bool registered = GoodsRegistry::Add<
    GoodAdditionalCoins, GoodAdsRemoval, GoodAvatarItem, GoodBag, GoodBingoBooster, GoodBingoItem, GoodBoard,
    GoodBooster, GoodBoosterAlt, GoodCardDeckSkin, GoodCoins, GoodCollectiblePack, GoodCollectiblesBooster,
    GoodCraftingShields, GoodCraftingSpins, GoodCraftingTokens, GoodCrown, GoodDice, GoodEnergy, GoodFake,
    GoodGameItem, GoodGem, GoodGemAlt, GoodLootBox, GoodMGAP, GoodMonopolyPrisonBreak, GoodMonopolyRoll,
    GoodPicker, GoodPiggyCoins, GoodSnLRegularRoll, GoodTicket, GoodTopicalHeart, GoodVoucher, GoodXP>();

DateTime InHundredYears()
{
    return DateTime::LocalNow() + TimeSpan::FromDays(36525);
}

std::string WithoutQuotes(const Json& value)
{
    const std::string text = value.Text();
    const size_t first = text.find_first_not_of('"');
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of('"') + 1 - first);
}

}

void GoodAdditionalCoins::ParseFromJson(const Json& good)
{
    ID = good["id"].Int();
    Quantity = good["eDa"]["oc"].Long() + good["eDa"]["ac"].Long();
}

bool GoodBag::Equals(const TollgroveGood& other) const
{
    const auto* bag = dynamic_cast<const GoodBag*>(&other);
    return bag && GoodKind::Equals(other) && Rarity == bag->Rarity;
}

void GoodBag::ParseFromJson(const Json& good)
{
    ID = good["id"].Int();
    Quantity = good["quy"].Long();
    Rarity = good["ter"].Int();
}

void GoodBag::ParseFromParam(const CompositeParam& good)
{
    Quantity = good.GetLong(PARAM_QUANTITY);
    ID = good.GetInt(3);
    Rarity = good.GetInt(4);
}

std::string GoodBingoBooster::GoodName() const
{
    switch (ID) {
    case BOOSTER_BLOCK_BREAKER_ID:
        return "booster_blockBreaker";
    case BOOSTER_MAGNET_ID:
        return "booster_magnet";
    case BOOSTER_JOKER_ID:
        return "booster_joker";
    default:
        return {};
    }
}

void GoodCardDeckSkin::ParseFromJson(const Json& good)
{
    const Json& addresses = good["cDASs"];
    ID = good["id"].Int();
    Quantity = 1;
    Name = WithoutQuotes(good["cDNe"]);
    BundleAddress = WithoutQuotes(addresses["bue"]);
    InventoryViewAddr = WithoutQuotes(addresses["iny"]);
    GoodsViewAddr = WithoutQuotes(addresses["gVw"]);
    InventoryTitleAddr = WithoutQuotes(addresses["tie"]);
    BackPlayerCards = WithoutQuotes(addresses["cDOBSe"]);
}

void GoodCardDeckSkin::ParseFromParam(const CompositeParam&)
{
    throw Error("Currently, card deck is not supported in any socket games.");
}

void GoodCoins::ParseFromJson(const Json& good)
{
    GoodKind::ParseFromJson(good);
    CrossedQuantity = good["cQuy"].Long();
    Factor = good["far"].Float(1);
}

std::string GoodCollectiblePack::GoodName() const
{
    return Format("{0}{1}", IsJoker ? NAME_JOKER : NAME, MaxRarity);
}

bool GoodCollectiblePack::Equals(const TollgroveGood& other) const
{
    const auto* pack = dynamic_cast<const GoodCollectiblePack*>(&other);
    return pack && GoodKind::Equals(other) && PackId == pack->PackId && AlbumId == pack->AlbumId &&
           MaxRarity == pack->MaxRarity && IsJoker == pack->IsJoker;
}

void GoodCollectiblePack::ParseFromJson(const Json& good)
{
    Quantity = good.Need<int64_t>("quy");
    ID = PackId = good["id"].Int();
    AlbumId = ID != 0 ? 1 : 0; // the server names no album
    NumCardInPack = good["cQy"].Int();
    MaxRarity = good["cMRy"].Int();
    MaxRarityNumCards = good["qCMRy"].Int();
    NumberOfBonusCards = good["nCb"].Int();
    RarityManiaBonus = good["rMb"].Int();
    IsJoker = good["iJr"].Int() == 1;
    IsBingo = good["iBo"].Int() == 1;
}

void GoodCollectiblePack::ParseFromParam(const CompositeParam& good)
{
    Quantity = good.GetLong(PARAM_QUANTITY);
    NumCardInPack = good.TryGetInt(2, 0);
    MaxRarity = good.TryGetInt(3, 0);
    MaxRarityNumCards = good.TryGetInt(4, 0);
    AlbumId = good.TryGetInt(5, 0);
    ID = good.TryGetInt(6, 0);
    NumberOfBonusCards = good.TryGetInt(7, 0);
    RarityManiaBonus = good.TryGetInt(8, 0);
    IsJoker = good.TryGetInt(9, 0) != 0;
}

std::string GoodCraftingTokens::GoodName() const
{
    constexpr std::string_view sizes[] = {"_low", "_mid", "_high"};
    return std::string(NAME) + std::string(ID >= 0 && ID < 3 ? sizes[ID] : "");
}

std::string GoodFake::GoodName() const
{
    return std::string(TileTypes::OfFakeGood(ID));
}

void LevelGood::ParseFromJson(const Json& good)
{
    Quantity = good["quy"].Long();
    ID = good["id"].Int();
    if (!good.Has("eDa"))
        return;
    const Json extra = good.NeedObject("eDa");
    IsLevelUp = extra["lUp"].Bool();
    if (const int balance = extra["bae"].Int(-1); balance != -1)
        NewBalance = balance;
}

void LevelGood::ParseFromParam(const CompositeParam&)
{
    throw Error("this kind of good is not supported in messages");
}

void GoodLootBox::ParseFromJson(const Json& good)
{
    Quantity = good["quy"].Long();
    ID = good["id"].Int();
}

bool GoodVoucher::Equals(const TollgroveGood& other) const
{
    const auto* voucher = dynamic_cast<const GoodVoucher*>(&other);
    return voucher && GoodKind::Equals(other) && TableFilterData == voucher->TableFilterData &&
           EntryCost == voucher->EntryCost && ExpiryDateTime == voucher->ExpiryDateTime &&
           VoucherType == voucher->VoucherType;
}

void GoodVoucher::ParseFromJson(const Json& good)
{
    const double secondsLeft = good["tLt"].Double();
    ID = std::max(good["id"].Int(), good["vId"].Int());
    ExpiryDateTime =
        secondsLeft > 0 ? DateTime::LocalNow() + TimeSpan::FromSeconds(secondsLeft) : InHundredYears();
    EntryCost = good["vae"].Int();
    Quantity = good["quy"].Long();
    VoucherType = good["vTe"].Text();
    TableFilterData = framework::TableFilterData::Parse(good["dFr"]);
}

void GoodVoucher::ParseFromParam(const CompositeParam& good)
{
    Quantity = good.GetInt(PARAM_QUANTITY);
    ID = good.GetInt(PARAM_ID);
    ExpiryDateTime = InHundredYears();
    EntryCost = good.TryGetInt(PARAM_ENTRY_COST, 0);
    TableFilterData = framework::TableFilterData::Parse(good);
}

}
