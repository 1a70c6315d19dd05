/*
 * Reads the picker's messages into models, and sends the picker's requests. The constructor ties
 * each code to a parser and an event, so an answer runs from the code through PickerParser to the
 * listeners. Requests that need a plan pass through SendInPlan, which looks at the shared model
 * first. Field positions are an agreement with the sender and have to change on both sides
 * together.
 */
#include "dormant/features/picker/PickerMessages.h"

#include "engine/data/Collections.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/host/TollgroveFeatureCommand.h"

namespace features::picker {

namespace {

// An entry that isn't a composite is skipped, and a missing list gives an empty vector. In an
// entry the current count comes before the total, the reverse of the model's order: the numbers 2,
// 3, 5 mean type 2 with 3 of 5 items.
std::vector<PickerMiniJackpot> MiniJackpotsInMessage(const MMessage& message, int index)
{
    std::vector<PickerMiniJackpot> miniJackpots;
    if (message.IsFullComp(index))
        for (const Param& each : message.GetComp(index).params)
            if (const CompositeParam* fields = each.AsComp())
                miniJackpots.push_back({.type = fields->GetInt(0),
                                        .totalItems = fields->GetInt(2),
                                        .currentItems = fields->GetInt(1),
                                        .goods = TollgroveGoodsParamsParser::ParseGoodsAt(*fields, 3)});
    return miniJackpots;
}

}

PickerPlanModel PickerParser::ParsePlanCommand(const MMessage& message)
{
    // The dates take four fields, 2 to 5, so the asset paths follow at 6.
    return {.id = message.GetInt(1),
            .assetPaths = BaseFeatureParser::ParseAssetPaths(message.GetComp(6)),
            .dates = BaseFeatureParser::ParseFeatureDates(message, 2, 3, 4, 5)};
}

AwardDataModel PickerParser::ParseAwardCommand(const MMessage& message)
{
    // The fields start at 0, where an answer such as P7 has its status. The constructor registers
    // this message as a FeatureNotice.
    return {.planId = message.GetInt(0),
            .iconAssetIndex = message.GetInt(1),
            .gameEvent = message.GetInt(2),
            .awardedItemsAmount = message.GetInt(3),
            .stageThreshold = message.GetInt(4),
            .gameItemsBalance = message.GetInt(5),
            .chestAssetIndex = message.GetInt(6),
            .gameId = message.GetString(7)};
}

TablePlanConfigModel PickerParser::ParseTableConfiguration(const MMessage& message)
{
    return TablePlanConfigModel::Parse(message, "Picker");
}

PickerProgressModel PickerParser::ParseProgressCommand(const MMessage& message)
{
    // The indexes follow the message and the names follow the model, so they don't run in step.
    // Take care with the pairs that look swapped: planState is at 1 and tierState at 2, the
    // threshold is at 3 and the collected items at 4. Field 8 isn't read.
    return {.tierState = message.GetString(2),
            .planState = message.GetString(1),
            .currentTier = message.GetInt(11),
            .tiersAmount = message.GetInt(10),
            .boxesState = BaseFeatureParser::ParseNumbers(message, 9),
            .miniJackpots = MiniJackpotsInMessage(message, 12),
            .tierJackpotGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 13),
            .planJackpotGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 14),
            .pickersAmount = message.GetInt(5),
            .maxPickerMultiplier = message.GetInt(6),
            .pickerItemCollected = message.GetInt(4),
            .pickerItemThreshold = message.GetInt(3),
            .pickerAmountToBeAwarded = message.GetInt(7)};
}

AwardedPickers PickerParser::ParseNotifyAwardedPickersCommand(const MMessage& message)
{
    return {message.GetInt(0), message.GetString(1)};
}

PickerActionModel PickerParser::ParseOpenBoxCommand(const MMessage& message)
{
    // Two lists of goods come with an opened box: those of a mini jackpot at 4 and those of the
    // box at 6. Field 1 isn't read.
    return {.totalPickers = message.GetInt(2),
            .boxesState = BaseFeatureParser::ParseNumbers(message, 5),
            .miniJackpots = MiniJackpotsInMessage(message, 3),
            .awardedGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 6),
            .miniJackpotAwardedGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 4)};
}

CollectedPrize PickerParser::ParseCollectPrizeCommand(const MMessage& message)
{
    const int type = message.GetInt(1);
    // Only 0 and 1 name a prize. For another number the error carries the text of the status at 0,
    // and the choice below never gets to take it for Plan.
    if (type != 0 && type != 1)
        throw Error(GetStatusString(message.GetInt(0)));
    return {type == 0 ? PrizeType::Tier : PrizeType::Plan,
            TollgroveGoodsParamsParser::ParseGoodsAt(message, 3)};
}

std::string PickerParser::ParseCloseLoungeCommand(const MMessage& message)
{
    return message.GetString(1);
}

namespace {

// Gives P6 its own status texts, which is why the constructor registers that code with ReceiveAs
// and this type.
class OpenBoxMessage final : public FeatureMessage<PickerActionModel> {
    using FeatureMessage::FeatureMessage;
    std::string StatusText(int status) const override
    {
        // The status is the position in this array, so the order matters: 4 gives BOX ALREADY
        // OPEN.
        constexpr const char* texts[] = {"OK",
                                         "NO ACTIVE PLAN",
                                         "INSUFFICIENT ITEMS BALANCE",
                                         "INVALID SESSION ID",
                                         "BOX ALREADY OPEN",
                                         "INVALID STATE",
                                         "INTERNAL SERVER ERROR"};
        // The array ends at 6, so a status of 7 gives UNKNOWN ERROR instead of a read past the
        // end.
        return engine::data::ContainsIndex(texts, status) ? texts[status] : "UNKNOWN ERROR";
    }
};

}

// The base class gets its connection from the feature's host, so the feature must exist and have
// its host before this runs. The model is kept because SendInPlan looks at its plan later.
PickerSocketComms::PickerSocketComms(const Ref<TollgroveBaseFeature>& feature, const Ref<PickerModel>& model)
    : FeatureSocketComms(feature->Host().comms), m_feature(feature), m_model(model)
{
    Receive("P1", PickerParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("P2", PickerParser::ParseAwardCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("P3", PickerParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("P4", PickerParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive<FeatureNotice>("P5", PickerParser::ParseNotifyAwardedPickersCommand,
                           OnNotifyAwardedPickersCommand);
    ReceiveAs<OpenBoxMessage>("P6", PickerParser::ParseOpenBoxCommand, OnBoxOpened);
    Receive("P7", PickerParser::ParseCollectPrizeCommand, OnPrizeCollected);
    Receive("P8", PickerParser::ParseCloseLoungeCommand, OnLoungeClosedMessageReceived);
}

// The plan is looked up at each call, so requests go through as soon as the model has one. Without
// a plan the message is dropped, not kept for later, and the operation's name goes into the
// report.
void PickerSocketComms::SendInPlan(const char* operation, const MMessage& message) const
{
    if (m_model->activePlan)
        Send(message);
    else
        m_feature->ReportEvent(Format("PickerController: {0}: model is null", operation));
}

void PickerSocketComms::SendOpenBoxCommand(int boxIndex, int multiplier) const
{
    SendInPlan("SendOpenBoxCommand", MMessage("P6", {boxIndex, multiplier}));
}

void PickerSocketComms::SendCollectTierCommand() const
{
    // The 0 stands for the tier, as in ParseCollectPrizeCommand. SendCollectPlanCommand sends 1.
    SendInPlan("SendCollectTierCommand", MMessage("P7", {0}));
}

void PickerSocketComms::SendCollectPlanCommand() const
{
    SendInPlan("SendCollectPlanCommand", MMessage("P7", {1}));
}

void PickerSocketComms::SendPurgePlanCommand(int planId) const
{
    // Skips SendInPlan, as the caller names the plan, so this is sent even when the model has
    // none.
    Send(PickerDebugCommand::PurgeUserPlan(planId));
}

}
