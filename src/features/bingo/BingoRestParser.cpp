/*
 * Turns the JSON replies of the service into the records of the model. A card is built around its
 * list of numbers: the length of that list sizes the others, and an index outside it is left out.
 * Updates come without that length, so their indexes pass through as sent and need
 * TierUpdateDataModel::KeepOnly before they are applied. In a list of cards, the place of an entry
 * becomes its tier index.
 */
#include "features/bingo/BingoRestParser.h"

#include "engine/core/Clock.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Lists.h"

namespace features::bingo {

namespace {

// A single entry that is no number fails the whole list, since a default would pass for a real
// tile or ball.
std::vector<int> ParseInts(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& number : list)
        numbers.push_back(number.Need<int>());
    return numbers;
}

TollgroveGoodsList ParseGoodsFromJson(const Json& list)
{
    return list.IsArray() ? TollgroveGoodsJsonParser::ParseGoodsList(list) : TollgroveGoodsList();
}

// An absent index means tile 0, while one that is present but unreadable becomes noTile, which the
// range checks turn away.
int ReadTile(const Json& index)
{
    return index.Int(index.IsMissing() ? 0 : noTile);
}

// Calls the function for each entry whose tile exists, and logs the others.
template <class Put>
void ForEachTile(const Json& list, size_t count, std::string_view key, Put put)
{
    for (const Json& entry : list) {
        // Without a key the entry is the index itself, as in [3, 8]; with one, it is an object
        // that holds the index.
        const int tile = ReadTile(key.empty() ? entry : entry[key]);
        if (tile >= 0 && size_t(tile) < count)
            put(size_t(tile), entry);
        else
            TollgroveLogger::ErrorFormat("bingo: there is no tile {0}", tile);
    }
}

std::vector<bool> ParseBoolListToArray(const Json& object, const char* key, size_t count)
{
    // The list names the tiles that are set: [1, 3] with a count of 5 gives false, true, false,
    // true, false.
    std::vector<bool> flags(count);
    ForEachTile(object.NeedArray(key), count, "", [&](size_t tile, const Json&) { flags[tile] = true; });
    return flags;
}

std::vector<int> ParseMagnetizedTiles(const Json& list, size_t count)
{
    std::vector<int> partners(count, noTile);
    for (const Json& magnet : list) {
        std::vector<size_t> pair;
        ForEachTile(magnet["teIdxs"], count, "", [&](size_t tile, const Json&) { pair.push_back(tile); });
        // A link needs two tiles that exist. The pair [3, 8] is stored both ways, 8 at tile 3 and
        // 3 at tile 8, so that either end leads to the other.
        if (pair.size() < 2)
            continue;
        partners[pair[0]] = int(pair[1]);
        partners[pair[1]] = int(pair[0]);
    }
    return partners;
}

std::vector<BombedTile> ParseBombedTilesToList(const Json& list, int tierIndex)
{
    std::vector<BombedTile> bombs;
    for (const Json& json : list) {
        // The try is inside the loop, so a bomb that can't be read costs only itself and the rest
        // of the card survives.
        try {
            // The service sends the seconds that are left. Added to the clock that IsActive reads,
            // 60 seconds at 1000 give an end of 1060, and the bomb is active up to 1059.
            bombs.push_back({.index = ReadNumber(json, "tIdx"),
                             .tierIndex = tierIndex,
                             .id = json["bCId"].Int(),
                             .pattern = ParseInts(json["bPTIdxs"]),
                             .endDate = Clock::UnixSeconds() + ReadNumber<int64_t>(json, "expTISs")});
        } catch (const Error&) {
            TollgroveLogger::Error("bingo bomb parsing failed");
        }
    }
    return bombs;
}

BingoTierModel ParseTier(const Json& json, int tierIndex)
{
    BingoTierModel tier{.state = json["tSe"].Text(),
                        .currentBingos = ReadCount(json["nCBs"]),
                        .requiredBingos = ReadCount(json["nRBs"]),
                        .numberedTiles = ParseInts(json.NeedArray("tTs")),
                        .jackpot = ParseGoodsFromJson(json["gLt"])};
    // Has to follow the numbers, as the lists below get this length.
    const size_t count = tier.numberedTiles.size();
    tier.markedTiles = ParseBoolListToArray(json, "dTs", count);
    tier.blockedTiles = ParseBoolListToArray(json, "bTs", count);
    tier.starTiles = ParseBoolListToArray(json, "sTs", count);
    tier.magnetizedTiles = ParseMagnetizedTiles(json.NeedArray("mTs"), count);
    tier.bombedTiles.resize(count);
    // The bomb parser doesn't know the length of the card, so the tile is checked here; a bomb
    // elsewhere is dropped without a log message.
    for (const BombedTile& bomb : ParseBombedTilesToList(json.NeedArray("bmTs"), tierIndex))
        if (tier.HasTile(bomb.index))
            tier.bombedTiles[size_t(bomb.index)] = bomb;
    tier.cratedTiles.resize(count);
    ForEachTile(json.NeedArray("cTs"), count, "tIdx", [&](size_t tile, const Json& crate) {
        tier.cratedTiles[tile] = ParseGoodsFromJson(crate["gLt"]);
    });
    return tier;
}

// Empty entries are skipped, but count for the positions of the others.
std::map<int, BingoMiniTierModel> ParseBingoMiniTiers(const Json& list)
{
    std::map<int, BingoMiniTierModel> tiers;
    int position = 0;
    for (const Json& json : list) {
        // Counted before the skip: an empty entry followed by a card gives a map with key 1 alone.
        const int index = position++;
        if (json.IsEmpty())
            continue;
        BingoMiniTierModel& tier = tiers[index];
        tier.numberedTiles = ParseInts(json.NeedArray("tTs"));
        tier.markedTiles = ParseBoolListToArray(json, "dTs", tier.numberedTiles.size());
        tier.jackpot = ParseGoodsFromJson(json["gLt"]);
    }
    return tiers;
}

TierUpdateDataModel ParseTierUpdate(const Json& json, int tierIndex)
{
    TierUpdateDataModel update{.tierIndex = tierIndex,
                               .state = json["tSe"].Text(),
                               .currentBingos = ReadCount(json["nCBs"]),
                               .daubedTiles = ParseInts(json["dTs"]),
                               .meltedTiles = ParseInts(json["ubTs"]),
                               .bombTiles = ParseBombedTilesToList(json["bmTs"], tierIndex),
                               .explodedBombs = ParseBombedTilesToList(json["tBTs"], tierIndex)};
    // An unreadable index lands under the key noTile, which KeepOnly removes. Of two crates for
    // one tile, the last one stays.
    for (const Json& crate : json["cTe"])
        update.crateTiles[ReadTile(crate["tIdx"])] = ParseGoodsFromJson(crate["gLt"]);
    return update;
}

std::string BoosterOf(const Json& entry)
{
    return BingoGoodsExtension::ResolveBooster(entry["gTe"].Text(), entry["id"].Int());
}

// Boosters that this client doesn't know are left out.
BoostersInventory ParseBoostersInventory(const Json& list)
{
    BoostersInventory inventory;
    for (const Json& entry : list)
        if (const std::string name = BoosterOf(entry); !name.empty())
            inventory[name] = ReadCount(entry["quy"], anyAmount);
    return inventory;
}

// The keys of the threshold and the boosters are parameters, as the two replies that carry a bar
// spell them differently. The first booster listed is the current prize, the second the next one.
DuplicationBarModel ParseBar(const Json& reply, const char* threshold, const char* boosters)
{
    const Json& list = reply[boosters];
    return {.points = ReadCount(reply["dBTPs"], anyAmount),
            .threshold = ReadCount(reply[threshold], anyAmount),
            .currentBooster = BoosterOf(list[0]),
            .currentBoosterQuantity = ReadCount(list[0]["quy"], anyAmount),
            .nextBooster = BoosterOf(list[1])};
}

}

BingoPlanModel BingoRestParser::ParsePlanCommand(const Json& reply)
{
    return {.planId = reply["pId"].Int(),
            .dates = {.startDate = reply["sDe"].Long(), .endDate = reply.Need<int64_t>("eDe")},
            .assetPaths = AssetsPaths::Parse(reply),
            .totalTiersRequired = ReadCount(reply["nTs"]),
            .multiBallAmount = ReadCount(reply["nBs"]),
            .planJackpot = ParseGoodsFromJson(reply["pGLt"])};
}

BingoProgressModel BingoRestParser::ParseProgressCommand(const Json& reply)
{
    BingoProgressModel progress{.planState = reply["pSe"].Text(),
                                .gemsBalance = reply["gBe"].Long(),
                                .bingoItemsBalance = ReadCount(reply["bIBae"], anyAmount),
                                .singleBallDrawCost = ReadCount(reply["sBDCt"], anyAmount),
                                .multipleBallsDrawCost = ReadCount(reply["mBDCt"], anyAmount),
                                .currentNumberOfTiers = ReadCount(reply["nATs"], anyAmount),
                                .miniTiers = ParseBingoMiniTiers(reply["mTrs"]),
                                .duplicationBar = ParseBar(reply, "dBTd", "dBBS"),
                                .boostersInventory = ParseBoostersInventory(reply["iBs"]),
                                .completedFtue = reply["fCd"].Bool(true),
                                .ftueAwardedBingoItems = ReadCount(reply["fBIQuy"], anyAmount)};
    for (const Json& tier : reply["trs"])
        progress.tiers.push_back(ParseTier(tier, int(progress.tiers.size())));
    return progress;
}

// The keys of the bar differ from those of the progress in the case of one letter.
BingoDrawBallModel BingoRestParser::ParseDrawBallCommand(const Json& reply)
{
    BingoDrawBallModel draw{.bingoItemsBalance = ReadNumber(reply, "bIBae"),
                            .drawnBingoBalls = ParseInts(reply.NeedArray("dBs")),
                            .newMiniTiers = ParseBingoMiniTiers(reply["nMTrs"]),
                            .duplicationBarPointsEarned = reply["dBCPs"].Int(),
                            .duplicationBar = ParseBar(reply, "dbTd", "dBBs")};
    // An update in this list has no index of its own, so the reply has to list the cards in the
    // order of the progress, unchanged ones included.
    for (const Json& tier : reply["trs"])
        draw.tierUpdates.push_back(ParseTierUpdate(tier, int(draw.tierUpdates.size())));
    // Each entry adds a list, even an empty one, so that the positions still match those of the
    // mini tiers.
    for (const Json& tier : reply["mTrs"])
        draw.miniTierUpdates.push_back(ParseInts(tier["dTs"]));
    // Keeps a reply without an inventory apart from one with an empty inventory: the first leaves
    // the optional unset.
    if (reply.Has("iBs"))
        draw.boostersInventory = ParseBoostersInventory(reply["iBs"]);
    return draw;
}

BingoCollectionModel BingoRestParser::ParseBingoCollectionCommand(const Json& reply)
{
    // Without an index it stays noTile, which tells the prize of the season from that of a card.
    return {.tierIndex = reply["tIdx"].Int(noTile), .goods = ParseGoodsFromJson(reply["gLt"])};
}

BingoUseJokerBoosterModel BingoRestParser::ParseUseJokerBoosterCommand(const Json& reply)
{
    return {.tileIndex = ReadNumber(reply, "teIdx"),
            .tierUpdateData = ParseTierUpdate(reply.NeedObject("tr"), ReadNumber(reply, "trIdx")),
            .balance = reply["bae"].Int()};
}

BingoUseMagnetBoosterModel BingoRestParser::ParseUseMagnetBoosterCommand(const Json& reply)
{
    const Json& tiles = reply["teIdxs"];
    // Both tiles are required, as a default would link the wrong tile.
    return {.tierIndex = ReadNumber(reply, "trIdx"),
            .tileIndexes = {tiles[0].Need<int>(), tiles[1].Need<int>()},
            .balance = reply["bae"].Int()};
}

BingoUseBlockBreakerBoosterModel BingoRestParser::ParseUseBlockBreakerBoosterCommand(const Json& reply)
{
    return {.tierIndex = ReadNumber(reply, "trIdx"),
            .tileIndex = ReadNumber(reply, "teIdx"),
            .balance = reply["bae"].Int()};
}

}
