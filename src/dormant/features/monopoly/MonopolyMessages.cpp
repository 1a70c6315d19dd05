/*
 * Turns the board game's messages into models by reading fields at fixed positions, and ties each
 * message code to the parser and the event that belong to it. The positions are an agreement with
 * the sender, so a changed index has to change on both sides. Lists that may be missing are tested
 * first and come out empty. Numbers that stand for a die are forced into its range, and a prize
 * type that isn't known throws.
 */
#include "dormant/features/monopoly/MonopolyMessages.h"

#include "features/framework/goods/GoodsParsers.h"

namespace features::monopoly {

namespace {

// Reads several goods lists from one field. A field that isn't a full composite gives an empty
// vector, so callers can loop over the result without a test of their own.
std::vector<TollgroveGoodsList> ListsAt(const MMessage& message, int index)
{
    return message.IsFullComp(index)
               ? TollgroveGoodsParamsParser::ParseMultipleGoodsLists(message.GetComp(index))
               : std::vector<TollgroveGoodsList>();
}

// Each entry is a composite of its own, with a number at 0 and its goods in a composite at 1. An
// entry that lacks either composite is left out, so the legend can be shorter than the message's
// list. Don't match the two by position.
std::vector<ChestGoods> ReadLegend(const CompositeParam& chests)
{
    std::vector<ChestGoods> legend;
    for (int i = 0; i < int(chests.params.size()); ++i)
        if (chests.IsFullComp(i) && chests.GetComp(i).IsFullComp(1))
            legend.push_back(
                {chests.GetInt(i, 0), TollgroveGoodsParamsParser::ParseGoodsAt(chests.GetComp(i), 1)});
    return legend;
}

}

MonopolyPlanModel MonopolyParser::ParsePlanCommand(const MMessage& message)
{
    // The legend at 6 may be missing, which gives an empty one. Field 4 isn't read.
    return {.planId = message.GetInt(1),
            .dates = BaseFeatureParser::ParseFeatureDates(message, 2, 3),
            .assetPaths = BaseFeatureParser::ParseAssetPaths(message.GetComp(5)),
            .goLegend = message.IsFullComp(6) ? ReadLegend(message.GetComp(6)) : std::vector<ChestGoods>()};
}

AwardDataModel MonopolyParser::ParseAwardItemsCommand(const MMessage& message)
{
    return BaseFeatureParser::ParseAwardData(message);
}

TablePlanConfigModel MonopolyParser::ParseTableConfiguration(const MMessage& message)
{
    return TablePlanConfigModel::Parse(message, "Monopoly");
}

MonopolyProgressModel MonopolyParser::ParseProgressCommand(const MMessage& message)
{
    // Designated initializers have to follow the order in which the model declares its fields, so
    // the indexes jump: planState is at 1 but comes after tierState, which is at 2. The roll that
    // frees the player is held between 1 and 6, so that a die can show it: a 0 becomes 1 and a 9
    // becomes 6.
    MonopolyProgressModel progress{.tierState = message.GetString(2),
                                   .planState = message.GetString(1),
                                   .currentTier = message.GetInt(6),
                                   .tiersAmount = message.GetInt(14),
                                   .diceAmount = message.GetInt(4),
                                   .playerCurrentTile = message.GetInt(5),
                                   .bossMaxHealth = message.GetInt(9),
                                   .bossAccumulatedDamage = message.GetInt(10),
                                   .tierPrizes = TollgroveGoodsParamsParser::ParseGoodsAt(message, 8),
                                   .planPrizes = TollgroveGoodsParamsParser::ParseGoodsAt(message, 7),
                                   .prisonEndDate = message.GetLong(11),
                                   .outOfPrisonPrice = message.GetInt(12),
                                   .outOfPrisonRequiredRoll = std::clamp(message.GetInt(3), 1, 6),
                                   .doublePrizeEndDate = message.GetLong(13),
                                   .goThreshold = message.GetInt(15),
                                   .goBalance = message.GetInt(16),
                                   .spinGoods = ListsAt(message, 17),
                                   .gemBalance = message.GetLong(18),
                                   .diceAmountToBeAwarded = message.GetInt(20)};
    // Adds one tile for each list, in the order of the message. If field 19 is missing, the loop
    // adds none.
    for (const TollgroveGoodsList& tile : ListsAt(message, 19))
        progress.tiles.push_back(MonopolyTile::Of(tile));
    return progress;
}

MonopolyRollDiceModel MonopolyParser::ParseMonopolyRollDiceCommand(const MMessage& message)
{
    // The die is clamped like the required roll in ParseProgressCommand, so a 0 arrives as 1.
    // Field 2 isn't read.
    return {.dice1 = std::clamp(message.GetInt(1), 1, 6),
            .diceBalance = message.GetInt(3),
            .bossAccumulatedDamage = message.GetInt(5),
            .newPlayerTile = message.GetInt(6),
            .nextNewPlayerTile = message.GetInt(7),
            .prisonEndDate = message.GetLong(8),
            .outOfPrisonPrice = message.GetInt(9),
            .doublePrizeEndDate = message.GetLong(10),
            .goods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 4),
            .goBalance = message.GetInt(11),
            .spinIndex = message.GetInt(12)};
}

MonopolyCollectionModel MonopolyParser::ParseCollectPrizeCommand(const MMessage& message)
{
    const int type = message.GetInt(1);
    // These are the numbers that CollectTier and CollectPlan send. The test has to come before the
    // choice below, which would otherwise take a 2 for Plan.
    if (type != 0 && type != 1)
        throw Error("invalid number in action id");
    return {type == 0 ? CollectionType::Tier : CollectionType::Plan,
            TollgroveGoodsParamsParser::ParseGoodsAt(message, 3)};
}

MonopolyGoCollectModel MonopolyParser::ParseMonopolyGoCollectCommand(const MMessage& message)
{
    return {message.GetInt(1), TollgroveGoodsParamsParser::ParseGoodsAt(message, 2), message.GetInt(3)};
}

int64_t MonopolyParser::ParseMonopolyPayPrisonGemsCommand(const MMessage& message)
{
    return message.GetLong(1);
}

int MonopolyParser::ParseMonopolyFtueCommand(const MMessage& message)
{
    return message.TryGetInt(1);
}

int MonopolyParser::ParseAwardedMonopolyRollCommand(const MMessage& message)
{
    // The number is at 0, not at 1 as in ParseMonopolyFtueCommand. The constructor registers this
    // message as a FeatureNotice.
    return message.GetInt(0);
}

// Q2 and QB are registered as notices: no request method of this class sends their codes. The
// other codes are both sent and received here, so a code changed in this list must change in the
// header's request method too.
MonopolySocketComms::MonopolySocketComms(const Ref<ICommsGameAdapter>& comms) : FeatureSocketComms(comms)
{
    Receive("Q1", MonopolyParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("Q2", MonopolyParser::ParseAwardItemsCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("Q3", MonopolyParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("Q4", MonopolyParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive("Q5", MonopolyParser::ParseMonopolyRollDiceCommand, OnRollDiceMessageReceived);
    Receive("Q6", MonopolyParser::ParseCollectPrizeCommand, OnCollectionMessageReceived);
    Receive("Q7", MonopolyParser::ParseMonopolyGoCollectCommand, OnGoCollectMessageReceived);
    Receive("Q8", MonopolyParser::ParseMonopolyPayPrisonGemsCommand, OnPayPrisonGemsMessageReceived);
    Receive("Q9", MonopolyParser::ParseMonopolyFtueCommand, OnFtueMessageReceived);
    Receive<FeatureNotice>("QB", MonopolyParser::ParseAwardedMonopolyRollCommand,
                           OnAwardedMonopolyRollsMessageReceived);
}

}
