/*
 * Turns the JSON replies of the albums' service into models. An album is filled in two stages: a
 * list gives it an id, counts and dates, and ParseCollectiblesAlbumData later adds the sets, the
 * packs and the state of the gift to the same object. ParseCommonData serves both stages. The
 * replies to opening a gift or a pack become separate results, which do not touch the album here.
 */
#include "cardGames/albums/CollectiblesModelParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/models/ModelParser.h"
#include "foundation/DateUtils.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

// The list itself lies one level down, so callers pass the object around it.
ModelParser::GoodsPointer ParseItems(const Json& goods)
{
    return ModelParser::ParsePrize(goods["gILt"]);
}

// A reply gives the seconds that are left, while the model keeps the moment of the end: at a time
// of 1000, a value of 60 becomes 1060. The clock is read here, so a reply that is parsed late
// gives a later end.
int64_t UnixTimeIn(int32_t seconds)
{
    return DateUtils::UnixTimestamp() + seconds;
}

// Parses the fields that the album list and the album's own reply share.
void ParseCommonData(const Json& json, CollectiblesAlbumModel& album)
{
    album.albumAndSetsGoods = ParseItems(json["cAGs"]);
    album.albumGoods = ParseItems(json["aGs"]);
    album.clientDisplayOrder = json["cDOr"].Int();
    album.endDate = json["eDe"].Long();
    album.albumName = json["nAe"].Text();
    album.previewDate = json["pDe"].Long();
    album.postViewDate = json["pVDe"].Long();
    album.starsThreshold = json["sTd"].Int();
    album.startDate = json["sDe"].Long();
    album.state = json["sTe"].Text();
    album.isAssignedByClientAlbum = json["aBc"].Int() == 1;
}

std::shared_ptr<CollectiblesAlbumModel> ParseListedAlbum(const Json& json)
{
    auto album = std::make_shared<CollectiblesAlbumModel>();
    ParseCommonData(json, *album);
    album->id = json["aId"].Int();
    album->numberOfSets = json["tSs"].Int();
    album->clientAsset = json["cAIx"].Int();
    // A list has just the number of packs; their contents come with the album's own reply, through
    // SetPacks.
    album->AddPacks(json["nOPs"].Int());
    album->totalNumberOfCards = json["tCs"].Int();
    album->collectedNumberOfCards = json["cCs"].Int();
    return album;
}

CollectiblesPackModel ParsePack(const Json& json)
{
    CollectiblesPackModel pack;
    pack.id = json["pId"].Int();
    pack.numberOfBonusCards = json["nCb"].Int();
    pack.rarityManiaBonus = json["rMb"].Int();
    // Read before the rarity, which depends on it: a joker keeps the value of the reply, while for
    // other packs 0 becomes 1 and 9 becomes 5.
    pack.isJoker = json["iJr"].Int() == 1;
    // There are packs of one to five stars. One with a sure ace lies among the best.
    pack.maxRarity = pack.isJoker ? json["mRy"].Int() : std::clamp(json["mRy"].Int(), 1, 5);
    pack.containsBingoItems = json["iBo"].Int() == 1;
    pack.SetPackExpiration(json["eSs"].Int());
    return pack;
}

CollectiblesSetModel ParseSet(const Json& json)
{
    // C++ wants these initializers in the order in which the model declares its fields, so a new
    // one has to go in at its own place.
    return {
        .id = json["sId"].Int(),
        .orderId = json["oId"].Int(),
        .clientAssetIndex = json["cAIx"].Int(),
        .setName = json["nAe"].Text(),
        .state = json["sTe"].Text(),
        .prizes = ParseItems(json["cSGs"]),
        .setCards = ReadEach(json["cDa"],
                             [](const Json& card) {
                                 return CollectiblesCardModel{
                                     .id = card["cId"].Int(),
                                     .cardName = card["nAe"].Text(),
                                     .rarity = card["rAy"].Int(),
                                     .counter = card["cOr"].Int(),
                                 };
                             }),
    };
}

CollectiblesConfigModelDefilterEdition ParseConfiguration(const Json& json)
{
    CollectiblesConfigModelDefilterEdition configuration{
        .numberOfGuaranteedPacks = json["nGp"].Int(),
        .hasCardsBonus = json["hCb"].Int() == 1,
        .rarityBoostType = json["rBt"].Int(),
        .rarityMania = json["rMb"].Int(),
        .rarity = ReadEach(json["gRs"], [](const Json& rarity) { return rarity.Need<int32_t>(); }),
        .tableFilterData = ModelParser::ParseTableFilterData(json["dFr"]),
    };
    // Refused here because back() below needs at least one element.
    if (configuration.rarity.empty())
        throw Error("it has no rarities");
    // Sorting puts the highest rarity last, and that one alone decides whether the boost is wild.
    std::ranges::sort(configuration.rarity);

    // Rarities above 100 are wild cards.
    int32_t& boost = configuration.rarityBoostType;
    // With rarities 3 and 101 the boost is wild, and its type becomes 100 whatever the reply said.
    // With 3 and 5, a type of 5 is a boost of stars, and a type of 7 is neither.
    configuration.hasWildBoost = configuration.rarity.back() > 100;
    configuration.hasStarsBoost = !configuration.hasWildBoost && boost >= 4 && boost <= 6;
    if (configuration.hasWildBoost)
        boost = 100;
    return configuration;
}

}

CollectiblesModelParser::Albums CollectiblesModelParser::ParseReactivationAlbums(const Json& reply)
{
    auto albums = ReadEach(reply["rALt"], ParseListedAlbum);
    // Overrides what ParseListedAlbum has just read from "aBc", so it has to come after the
    // parsing.
    for (const auto& album : albums)
        album->isAssignedByClientAlbum = false;
    return albums;
}

CollectiblesModelParser::Albums CollectiblesModelParser::ParseCollectiblesActiveAlbums(const Json& reply)
{
    return ReadEach(reply["aALt"], ParseListedAlbum);
}

// Writes into the album that is passed, so everyone who shares it sees the new data. The id is not
// assigned here and stays as the list gave it.
void CollectiblesModelParser::ParseCollectiblesAlbumData(const Json& reply, Album& album)
{
    album.sets = ReadEach(reply["cSDa"], ParseSet);
    album.giftGoodsPrize = ParseItems(reply["mGs"]);
    ParseCommonData(reply, album);
    album.cooldownEndDate = UnixTimeIn(reply["cDIl"].Int());
    album.currentGiftPoints = reply["cGPs"].Int();
    album.targetGiftPoints = reply["tGPs"].Int();
    album.giftLevel = reply["gLl"].Int();
    album.maxPrize = reply["mPe"].Long();
    album.disposedStars = reply["nDSs"].Int();
    album.SetPacks(ReadEach(reply["cPDa"], ParsePack));
}

// Besides the prizes, the result carries the stars, cooldown, level and points after the opening,
// the same state that ParseCollectiblesAlbumData reads for the album. The balance has a default of
// -1, which keeps it apart from a balance of 0.
GiftModel CollectiblesModelParser::ParseOpenGift(int32_t albumId, const Json& reply)
{
    // The album's reply spells some of these keys differently.
    return {
        .albumId = albumId,
        .receivedGoods = ParseItems(reply["gGs"]),
        .remainingGoods = ReadEach(reply["rGSL"], ParseItems),
        .giftGoodsPrize = ParseItems(reply["mGs"]),
        .disposedStars = reply["nDs"].Int(),
        .starsThreshold = reply["sTd"].Int(),
        .cooldownEndDate = UnixTimeIn(reply["cDIl"].Int()),
        .giftLevel = reply["gLv"].Int(),
        .currentGiftPoints = reply["cGp"].Int(),
        .targetGiftPoints = reply["tGp"].Int(),
        .maxPrize = reply["mPe"].Long(),
        .coinBalanceAfter = reply["cBe"].Long(-1),
    };
}

// The caller names the key of the goods, so that replies which differ in it can share this
// function.
ClaimedPrize CollectiblesModelParser::ParseClaimedPrize(const Json& reply, std::string_view goods)
{
    return {.goods = ParseItems(reply[goods]), .coinBalanceAfter = reply["cBe"].Long(-1)};
}

CollectiblesOpenPackModel CollectiblesModelParser::ParseOpenPack(int32_t albumId, int32_t packId,
                                                                 const Json& reply)
{
    CollectiblesOpenPackModel pack{
        .albumId = albumId,
        .packId = packId,
        .disposedStars = reply["nDs"].Int(),
        .collectedNumberOfCards = reply["cCs"].Int(),
        .collectiblesDrawingsData =
            ReadEach(reply["ddLt"],
                     [](const Json& card) {
                         // Filled by position, so the values must follow the order of the model's
                         // fields. The first three are integers, and a swap among them would still
                         // compile.
                         return CollectiblesDrawingData{card["cId"].Int(), card["sId"].Int(),
                                                        card["oId"].Int(), card["new"].Int() == 1};
                     }),
        .setStates = ReadEach(
            reply["ssLt"],
            [](const Json& set) { return CollectiblesSetState{set["sId"].Int(), set["sts"].Text()}; }),
        .albumState = reply["aSe"].Text(),
        .additionalRewards = {},
    };
    // Without this key the list stays empty, as it was initialized above.
    if (reply["pARs"]) {
        pack.additionalRewards = ReadEach(reply["pARs"], [](const Json& reward) {
            return AdditionalCollectibleRewards{
                reward["pRty"].Int(), reward["quy"].Int(),
                AdditionalCollectibleRewards::AdditionalRewardTypes(reward["tPe"].Int())};
        });
    }
    return pack;
}

std::vector<BoosterUserData> CollectiblesModelParser::ParseAlbumBoosterData(const Json& reply)
{
    return ReadEach(reply["bUDa"], [](const Json& booster) {
        return BoosterUserData{booster["bId"].Int(), booster["bExp"].Long()};
    });
}

CollectiblesModelParser::Configurations
CollectiblesModelParser::ParseCollectiblesLobbyFilterConfig(const Json& reply)
{
    Configurations configurations;
    // Each configuration is parsed in its own call and added after that, so one that throws
    // halfway never gets into the list.
    for (const Json& json : reply["tPLt"])
        OrLeaveOut("album configuration", [&] { configurations.push_back(ParseConfiguration(json)); });
    return configurations;
}

std::vector<CollectiblesConfigModel> CollectiblesModelParser::ParseCollectiblesLobbyConfig(const Json& reply)
{
    return ReadEach(reply["cclt"], [](const Json& json) {
        // Filled by position too: two long values and then the list of integers.
        return CollectiblesConfigModel{json["dMRy"].Long(), json["mBt"].Long(),
                                       ReadValues<int32_t>(json["tIs"])};
    });
}

}
