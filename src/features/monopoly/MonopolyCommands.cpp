/*
 * Builds the signed requests of the board game and reads their replies into model types. Signed
 * assembles every request here, and each command adds the reader that fits its reply. The readers
 * limit tiers, dice and the player's tile to usable ranges, so that the model can index and count
 * with them. Cheats take the same route under another prefix.
 */
#include "features/monopoly/MonopolyCommands.h"

#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Lists.h"

namespace features::monopoly {

namespace {

constexpr const char* commandPrefix = "monopoly";
constexpr const char* commandCheatsPrefix = "monopoly/cheats";
// Upper limit for both the current tier and the number of tiers, whatever the reply says.
constexpr int mostTiers = 100;

constexpr auto ReadGoods = TollgroveGoodsJsonParser::ParseOptionalGoods;

ChestGoods ReadChest(const Json& chest)
{
    return {chest["rarity"].Int(), ReadGoods(chest["potentialGoods"])};
}

MonopolyPlanModel ReadPlan(const Json& reply)
{
    MonopolyPlanModel plan{.planId = reply["pId"].Int(),
                           .dates = {.startDate = reply["sDe"].Long(), .endDate = reply["eDe"].Long()},
                           .assetPaths = AssetsPaths::Parse(reply)};
    // Only the chest's contents are used; the member's name plays no part in the order, which
    // comes from the sort below.
    for (const auto& [name, chest] : reply["chs"].Members())
        plan.goLegend.push_back(ReadChest(chest));
    // Orders by ascending rarity, and chests of equal rarity keep the order in which they were
    // read. Rarities 3, 1, 3 become 1, 3, 3, with the two threes in their first order.
    std::ranges::stable_sort(plan.goLegend, {}, &ChestGoods::chestRarity);
    return plan;
}

MonopolyTile ReadTile(const Json& tile)
{
    // The goods parser works on a list, so the single tile is wrapped in an array of one.
    const auto read = MonopolyTile::Of(ReadGoods(Json::Array().Add(tile.NeedObject("monopolyTile"))));
    // A tile without goods is logged but still returned. Leaving it out would shift all later
    // tiles, and the player's position is an index into this list.
    if (read.goods.IsEmpty())
        TollgroveLogger::Error("a tile of the board has no goods");
    return read;
}

// Each slice of the wheel has its place, while a list merges equal goods.
TollgroveGoodsList ReadSlice(const Json& good)
{
    return ReadGoods(Json::Array().Add(good));
}

MonopolyProgressModel ReadProgress(const Json& reply)
{
    MonopolyProgressModel progress{
        .tierState = reply["tSe"].Text(),
        .planState = reply["pSs"].Text(),
        .currentTier = std::clamp(reply["cTOd"].Int(), 1, mostTiers),
        .tiersAmount = std::clamp(reply["nTPJt"].Int(), 1, mostTiers),
        .diceAmount = ReadCount(reply["dBe"], anyAmount),
        .bossMaxHealth = ReadCount(reply["bHTd"], anyAmount),
        .bossAccumulatedDamage = ReadCount(reply["bHBe"], anyAmount),
        .tiles = ReadEach(reply["gBd"], ReadTile),
        .tierPrizes = ReadGoods(reply["tJPs"]),
        .planPrizes = ReadGoods(reply["pJPs"]),
        .prisonEndDate = reply["pEDe"].Long(),
        .outOfPrisonPrice = ReadCount(reply["oOPPe"], anyAmount),
        .outOfPrisonRequiredRoll = std::clamp(reply["oOPDe"].Int(), 1, 6),
        .doublePrizeEndDate = reply["bLDEe"].Long(),
        .goThreshold = ReadCount(reply["gITd"], anyAmount),
        .goBalance = ReadCount(reply["gIBe"], anyAmount),
        .spinGoods = ReadEach(reply["sGs"], ReadSlice),
        .gemBalance = reply["gBe"].Long(),
        .diceAmountToBeAwarded = ReadCount(reply["nRAd"], anyAmount),
    };
    // Done after the initializer because it needs the number of tiles. With 24 tiles, a position
    // of 30 becomes 23. The max() keeps the upper bound at 0 for an empty board, since std::clamp
    // must not get an upper bound of -1.
    progress.playerCurrentTile =
        std::clamp(reply["pTLn"].Int(), 0, std::max(0, int(progress.tiles.size()) - 1));
    // When the flag is 1, dicesAwarded keeps its default value, even if the reply carries a number
    // for it.
    if (reply["fSs"].Int() != 1)
        progress.dicesAwarded = ReadCount(reply["iMRs"], anyAmount);
    return progress;
}

TablePlanConfigModel ReadTables(const Json& reply)
{
    auto tables = TablePlanConfigModel::Parse(reply["iGCn"]);
    // The plan's id stands in the outer reply, beside the object that Parse gets, so it is filled
    // in afterwards.
    tables.planId = reply["pId"].Int();
    return tables;
}

MonopolyRollDiceModel ReadRoll(const Json& reply)
{
    // Read with Need, unlike the optional parts below, because a roll means nothing without its
    // value. The result is kept within the faces of a die: 0 becomes 1 and 9 becomes 6.
    return {.dice1 = std::clamp(reply.Need<int>("dRe"), 1, 6),
            .diceBalance = ReadNumber(reply, "dBa"),
            .bossAccumulatedDamage = ReadCount(reply["bHBe"], anyAmount),
            .newPlayerTile = ReadNumber(reply, "tLn"),
            .nextNewPlayerTile = ReadNumber(reply, "nTLn"),
            .prisonEndDate = reply["pEd"].Long(),
            .outOfPrisonPrice = ReadCount(reply["pRc"], anyAmount),
            .doublePrizeEndDate = reply["dPEd"].Long(),
            .goods = ReadGoods(reply["tPr"]),
            .goBalance = ReadCount(reply["gIb"], anyAmount),
            .spinIndex = reply["fSSGIx"].Int()};
}

MonopolyGoCollectModel ReadGoCollection(const Json& reply)
{
    return {reply["rty"].Int(), ReadGoods(reply["gJt"]), ReadCount(reply["gIb"], anyAmount)};
}

// The reply of most cheats only tells that they have worked.
bool IsDone(const Json&)
{
    return true;
}

// The one place that sets signRequest, so a command built without this helper would have to set it
// itself. By default the body is an empty object and the prefix that of the normal commands;
// cheats pass their own prefix as the third argument.
RequestSignature Signed(const std::string& command, const Json& body = Json::Object(),
                        const char* prefix = commandPrefix)
{
    return {.command = command, .requestData = body, .signRequest = true, .commandPrefix = prefix};
}

Json WithStore(int appStoreId)
{
    return Json::Object({{"aSId", appStoreId}});
}

}

Query<MonopolyPlanModel> MonopolyCommands::GetActivePlan(int appStoreId)
{
    return {Signed("getActivePlan", WithStore(appStoreId)), ReadPlan};
}

Query<MonopolyProgressModel> MonopolyCommands::GetUserPlanProgress(int appStoreId)
{
    return {Signed("getUserPlanProgress", WithStore(appStoreId)), ReadProgress};
}

Query<TablePlanConfigModel> MonopolyCommands::GetInGameConfigurations()
{
    // The only request here that is marked to fail quietly.
    return {Signed("getInGameConfigurations").ThatFailsQuietly(), ReadTables};
}

Query<MonopolyRollDiceModel> MonopolyCommands::RollDice()
{
    return {Signed("rollDice"), ReadRoll};
}

Query<TollgroveGoodsList> MonopolyCommands::CollectPrize(CollectionType type)
{
    // The type is sent as its number, so the values of CollectionType are part of the protocol and
    // can't be renumbered on this side alone.
    return {Signed("collectPrize", Json::Object({{"jTe", int(type)}})),
            [](const Json& reply) { return ReadGoods(reply["gLt"]); }};
}

Query<MonopolyGoCollectModel> MonopolyCommands::GoCompleted()
{
    return {Signed("goCompleted"), ReadGoCollection};
}

Query<int64_t> MonopolyCommands::HandleOutOfPrison()
{
    // Read as 64 bits, to match the type of the model's gem balance.
    return {Signed("handleOutOfPrison"), [](const Json& reply) { return ReadNumber<int64_t>(reply, "gBe"); }};
}

Query<bool> MonopolyCommands::HandleFtueDone()
{
    return {Signed("handleFtueDone"), IsDone};
}

Query<MonopolyRollDiceModel> MonopolyCommands::SetNextRollValue(int diceValue)
{
    // The reply goes through the same reader as that of RollDice, so it must carry a die value
    // too, and the caller gets a complete roll.
    return {Signed("setNextRollValue", Json::Object({{"nRl", diceValue}}), commandCheatsPrefix), ReadRoll};
}

Query<bool> MonopolyCommands::Cheat(const std::string& command, const Json& body)
{
    // Command and body pass through unchanged; only the cheat prefix and the signature are added.
    // The result is true for any reply that reaches IsDone.
    return {Signed(command, body, commandCheatsPrefix), IsDone};
}

}
