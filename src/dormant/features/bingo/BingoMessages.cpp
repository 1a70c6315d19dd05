/*
 * Turns the numbered fields of bingo messages into models and ties the codes H1 to H9 to the
 * parsers and events that handle them. The helpers at the top each read one kind of nested list,
 * and the parsers below combine them. A full card spreads its tile lists over vectors as long as
 * numberedTiles, so the numbers have to be read before the rest. An update keeps its lists of tile
 * indexes as they were sent. Tiers in a progress or draw message are numbered by their position,
 * while the other messages name their tier.
 */
#include "dormant/features/bingo/BingoMessages.h"

#include "engine/core/Clock.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::bingo {

namespace {

// These read optional fields: one that was not sent is empty.
constexpr auto GoodsAt = TollgroveGoodsParamsParser::ParseGoodsAt;
constexpr auto NumbersAt = BaseFeatureParser::ParseNumbers;

// An element that isn't a list becomes an empty one instead of being dropped, so positions in the
// result match those that were sent. Callers derive tier indexes from them.
std::vector<CompositeParam> ListsAt(const CompositeParam& fields, int index)
{
    std::vector<CompositeParam> lists;
    if (fields.IsFullComp(index))
        for (const Param& param : fields.GetComp(index).params)
            lists.push_back(param.AsComp() ? *param.AsComp() : CompositeParam());
    return lists;
}

// Each bomb has its own try block, so one that can't be read is logged and left out while the
// others are kept. Field 2 counts seconds from now: if the clock is at 1000 and 30 was sent,
// endDate is 1030.
std::vector<BombedTile> BombsAt(const CompositeParam& fields, int index, int tierIndex)
{
    std::vector<BombedTile> bombs;
    for (const CompositeParam& bomb : ListsAt(fields, index)) {
        try {
            bombs.push_back({.index = bomb.GetInt(0),
                             .tierIndex = tierIndex,
                             .id = bomb.GetInt(3),
                             .pattern = NumbersAt(bomb, 1),
                             .endDate = Clock::UnixSeconds() + bomb.GetLong(2)});
        } catch (const Error&) {
            TollgroveLogger::Error("bingo bomb parsing failed");
        }
    }
    return bombs;
}

// If a tile is listed twice, the later goods replace the earlier ones.
std::map<int, TollgroveGoodsList> CratesAt(const CompositeParam& fields, int index)
{
    std::map<int, TollgroveGoodsList> crates;
    for (const CompositeParam& crate : ListsAt(fields, index))
        crates[crate.GetInt(0)] = GoodsAt(crate, 1);
    return crates;
}

// Turns a list of tile indexes into one flag for each numbered tile: with five tiles and the list
// 0, 3 the first and fourth flags are true. The subscript isn't checked, so HasTile has to come
// first. The tier's numberedTiles must be filled before the call, or the result has no flags.
std::vector<bool> FlagsAt(const CompositeParam& fields, int index, const BingoTierModel& tier)
{
    std::vector<bool> flags(tier.numberedTiles.size());
    for (const int tile : NumbersAt(fields, index))
        if (tier.HasTile(tile))
            flags[size_t(tile)] = true;
    return flags;
}

BingoTierModel ReadCard(const CompositeParam& card, int tierIndex)
{
    BingoTierModel tier{.state = card.GetString(0),
                        .currentBingos = card.GetInt(1),
                        .requiredBingos = card.GetInt(2),
                        .numberedTiles = NumbersAt(card, 3),
                        .jackpot = GoodsAt(card, 10)};
    // From here on the tile vectors share this length, so one index reaches the same tile in each
    // of them.
    const size_t count = tier.numberedTiles.size();
    tier.markedTiles = FlagsAt(card, 4, tier);
    tier.starTiles = FlagsAt(card, 5, tier);
    tier.blockedTiles = FlagsAt(card, 6, tier);
    // A tile without a partner keeps noTile.
    tier.magnetizedTiles.assign(count, noTile);
    for (const CompositeParam& magnet : ListsAt(card, 7)) {
        // The two tiles are nested one level deeper, in field 0 of the magnet. A pair that is too
        // short or names an unknown tile is skipped whole, so no tile is left with a one-sided
        // link.
        const std::vector<int> pair = NumbersAt(magnet, 0);
        if (pair.size() < 2 || !tier.HasTile(pair[0]) || !tier.HasTile(pair[1]))
            continue;
        // The link is stored both ways: for the pair 3, 8, tile 3 holds 8 and tile 8 holds 3.
        tier.magnetizedTiles[size_t(pair[0])] = pair[1];
        tier.magnetizedTiles[size_t(pair[1])] = pair[0];
    }
    tier.bombedTiles.resize(count);
    // Of two bombs on one tile the later stays. Tiles without a bomb keep the default entry that
    // resize made.
    for (const BombedTile& bomb : BombsAt(card, 8, tierIndex))
        if (tier.HasTile(bomb.index))
            tier.bombedTiles[size_t(bomb.index)] = bomb;
    tier.cratedTiles.resize(count);
    for (const auto& [tile, goods] : CratesAt(card, 9))
        if (tier.HasTile(tile))
            tier.cratedTiles[size_t(tile)] = goods;
    return tier;
}

// Empty entries are skipped, but count for the positions of the others.
std::map<int, BingoMiniTierModel> MiniTiersAt(const CompositeParam& fields, int index)
{
    std::map<int, BingoMiniTierModel> tiers;
    int position = 0;
    for (const CompositeParam& card : ListsAt(fields, index)) {
        // The position advances before the check for an empty card, so a card, an empty entry and
        // a card get the keys 0 and 2.
        const int place = position++;
        if (card.IsEmptyComp())
            continue;
        BingoMiniTierModel& tier = tiers[place];
        tier.numberedTiles = NumbersAt(card, 0);
        // FlagsAt wants a whole tier, so a temporary one lends it the numbers.
        tier.markedTiles = FlagsAt(card, 1, {.numberedTiles = tier.numberedTiles});
        tier.jackpot = GoodsAt(card, 2);
    }
    return tiers;
}

// The fields are not read in the order sent: exploded bombs are in field 7, after the crates in
// field 5. Both bomb lists get the tier index that the caller passes.
TierUpdateDataModel ReadUpdate(const CompositeParam& update, int tierIndex)
{
    return {.tierIndex = tierIndex,
            .state = update.GetString(0),
            .currentBingos = update.GetInt(1),
            .daubedTiles = NumbersAt(update, 2),
            .meltedTiles = NumbersAt(update, 3),
            .bombTiles = BombsAt(update, 4, tierIndex),
            .explodedBombs = BombsAt(update, 7, tierIndex),
            .crateTiles = CratesAt(update, 5)};
}

// The name comes from fields 0 and 2 of the good. Field 1 is the amount, which callers read
// themselves.
std::string BoosterIn(const CompositeParam& good)
{
    return BingoGoodsExtension::ResolveBooster(good.GetString(0), good.GetInt(2));
}

// Goods that resolve to no booster are skipped. Amounts for the same name aren't added up: 2
// followed by 3 leaves 3.
BoostersInventory InventoryAt(const CompositeParam& fields, int index)
{
    BoostersInventory inventory;
    for (const CompositeParam& good : ListsAt(fields, index))
        if (const std::string name = BoosterIn(good); !name.empty())
            inventory[name] = good.GetInt(1);
    return inventory;
}

// The three numbers are field indexes, not values: 9, 10 and 11 in a progress message, 7, 8 and 9
// in a draw. With fewer than two goods only the points and the threshold are set.
DuplicationBarModel ReadBar(const MMessage& message, int points, int threshold, int boosters)
{
    DuplicationBarModel bar{.points = message.GetInt(points), .threshold = message.GetInt(threshold)};
    const std::vector<CompositeParam> goods = ListsAt(message, boosters);
    if (goods.size() < 2)
        return bar;
    bar.currentBooster = BoosterIn(goods[0]);
    bar.currentBoosterQuantity = goods[0].GetInt(1);
    bar.nextBooster = BoosterIn(goods[1]);
    return bar;
}

}

// Field 0 holds the status, so the plan's own fields begin at 1.
BingoPlanModel BingoParser::ParsePlanCommand(const MMessage& message)
{
    return {.planId = message.GetInt(1),
            .dates = BaseFeatureParser::ParseFeatureDates(message, 2, 3),
            .assetPaths = BaseFeatureParser::ParseAssetPaths(message.GetComp(4)),
            .totalTiersRequired = message.GetInt(5),
            .multiBallAmount = message.GetInt(6),
            .planJackpot = GoodsAt(message, 7)};
}

// If field 13 is missing, the introduction counts as completed.
BingoProgressModel BingoParser::ParseProgressCommand(const MMessage& message)
{
    BingoProgressModel progress{.planState = message.GetString(1),
                                .gemsBalance = message.GetLong(2),
                                .bingoItemsBalance = message.GetInt(3),
                                .singleBallDrawCost = message.GetInt(4),
                                .multipleBallsDrawCost = message.GetInt(5),
                                .currentNumberOfTiers = message.GetInt(6),
                                .miniTiers = MiniTiersAt(message, 8),
                                .duplicationBar = ReadBar(message, 9, 10, 11),
                                .boostersInventory = InventoryAt(message, 12),
                                .completedFtue = message.TryGetBool(13, true),
                                .ftueAwardedBingoItems = message.TryGetInt(14)};
    // The size is taken before the new tier is added, so it is the index of the card being read: 0
    // for the first, 1 for the second. The card's bombs carry it too.
    for (const CompositeParam& card : ListsAt(message, 7))
        progress.tiers.push_back(ReadCard(card, int(progress.tiers.size())));
    return progress;
}

BingoDrawBallModel BingoParser::ParseDrawBallCommand(const MMessage& message)
{
    BingoDrawBallModel draw{.bingoItemsBalance = message.GetInt(1),
                            .drawnBingoBalls = NumbersAt(message, 2),
                            .newMiniTiers = MiniTiersAt(message, 5),
                            .duplicationBarPointsEarned = message.GetInt(6),
                            .duplicationBar = ReadBar(message, 7, 8, 9)};
    for (const CompositeParam& update : ListsAt(message, 3))
        draw.tierUpdates.push_back(ReadUpdate(update, int(draw.tierUpdates.size())));
    // Each of these updates wraps its numbers in field 0, hence the second step.
    for (const CompositeParam& update : ListsAt(message, 4))
        draw.miniTierUpdates.push_back(NumbersAt(update, 0));
    // Without a filled list in field 10 the inventory keeps its initial value, and no empty one is
    // assigned.
    if (message.IsFullComp(10))
        draw.boostersInventory = InventoryAt(message, 10);
    return draw;
}

BingoCollectionModel BingoParser::ParseBingoTierCollectionCommand(const MMessage& message)
{
    return {.tierIndex = message.GetInt(1), .goods = GoodsAt(message, 2)};
}

// Only the goods are set. The tier index keeps the model's default, as the message names no tier.
BingoCollectionModel BingoParser::ParseBingoPlanCollectionCommand(const MMessage& message)
{
    return {.goods = GoodsAt(message, 1)};
}

BingoUseBlockBreakerBoosterModel BingoParser::ParseUseBlockBreakerBoosterCommand(const MMessage& message)
{
    return {.tierIndex = message.GetInt(1), .tileIndex = message.GetInt(2), .balance = message.GetInt(3)};
}

// Both tiles come from the list in field 2, at positions 0 and 1.
BingoUseMagnetBoosterModel BingoParser::ParseUseMagnetBoosterCommand(const MMessage& message)
{
    return {.tierIndex = message.GetInt(1),
            .tileIndexes = {message.GetInt(2, 0), message.GetInt(2, 1)},
            .balance = message.GetInt(3)};
}

// The tier index stands outside the nested update, so it is read from field 1 and handed to
// ReadUpdate.
BingoUseJokerBoosterModel BingoParser::ParseUseJokerBoosterCommand(const MMessage& message)
{
    return {.tileIndex = message.GetInt(2),
            .tierUpdateData = ReadUpdate(message.GetComp(3), message.GetInt(1)),
            .balance = message.GetInt(4)};
}

bool BingoParser::ParseFtueCompletedCommand(const MMessage& message)
{
    return message.GetInt(0) == 0;
}

// Receive keeps a reference to the event it is given, so each event must be a member that lives as
// long as this object. The result type of a parser has to suit its event.
BingoSocketComms::BingoSocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    Receive("H1", BingoParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive("H2", BingoParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("H3", BingoParser::ParseDrawBallCommand, OnDrawBallMessageReceived);
    Receive("H4", BingoParser::ParseBingoTierCollectionCommand, OnTierCollectionMessageReceived);
    Receive("H5", BingoParser::ParseBingoPlanCollectionCommand, OnPlanCollectionMessageReceived);
    Receive("H6", BingoParser::ParseUseBlockBreakerBoosterCommand, OnUseBlockBreakerBoosterMessageReceived);
    Receive("H7", BingoParser::ParseUseMagnetBoosterCommand, OnUseMagnetBoosterMessageReceived);
    Receive("H8", BingoParser::ParseUseJokerBoosterCommand, OnUseJokerBoosterMessageReceived);
    Receive("H9", BingoParser::ParseFtueCompletedCommand, OnFtueCompletedMessageReceived);
}

}
