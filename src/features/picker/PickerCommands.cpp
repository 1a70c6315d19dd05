/*
 * Builds the signed requests to the picker's service and turns the JSON replies into the picker's
 * models. Each command pairs a signature from SignedPicker with a reader, and the caller puts the
 * result into the model. The readers clamp balances, tiers and box states, so that the rest of the
 * picker can rely on their ranges.
 */
#include "features/picker/PickerCommands.h"

#include "features/framework/goods/GoodsParsers.h"
#include "foundation/Lists.h"

namespace features::picker {

namespace {

constexpr const char* commandPrefix = "picker";
constexpr const char* commandPrefixCheats = "picker/cheat";
constexpr int mostInPicker = 1000; // tiers, sockets and steps of the multiplier

constexpr auto GoodsIn = TollgroveGoodsJsonParser::ParseOptionalGoods;

std::vector<int> ReadBoxes(const Json& boxes)
{
    // A negative state becomes 0, which means broken, so a whole box is simply one with a positive
    // number.
    return foundation::ReadEach(boxes, [](const Json& state) { return std::max(0, state.Int()); });
}

PickerMiniJackpot ReadMiniJackpot(const Json& jackpot)
{
    // Worked out first because it limits the collected gems below: with 5 sockets a count of 7
    // becomes 5.
    const int sockets = std::clamp(jackpot.Need<int>("thd"), 1, mostInPicker);
    return {.type = ReadNumber(jackpot, "typ"),
            .totalItems = sockets,
            .currentItems = std::clamp(jackpot["cld"].Int(), 0, sockets),
            .goods = GoodsIn(jackpot["gLt"])};
}

PickerPlanModel ReadPickerPlan(const Json& reply)
{
    // Called only for their check, as the arrays themselves are not used here.
    reply.NeedArray("bAs");
    reply.NeedArray("iAs");
    return {.id = ReadNumber(reply, "pId"),
            .assetPaths = AssetsPaths::Parse(reply),
            .dates = {.startDate = reply["sDe"].Long(),
                      .endDate = reply["eDe"].Long(),
                      .previewDate = reply["pDe"].Long(),
                      .postviewDate = reply["pVDe"].Long()}};
}

PickerProgressModel ReadPickerProgress(const Json& reply)
{
    // The states stay text and are compared with the constants of PickerProgressModel. A state
    // that is not among them means that no prize waits.
    return {.tierState = reply["tSe"].Text(),
            .planState = reply["pSe"].Text(),
            .currentTier = std::clamp(reply["cTOId"].Int(), 1, mostInPicker),
            .tiersAmount = std::clamp(reply["nTs"].Int(), 1, mostInPicker),
            .boxesState = ReadBoxes(reply.NeedArray("bSe")),
            .miniJackpots = foundation::ReadEach(reply.NeedArray("mJs"), ReadMiniJackpot),
            .tierJackpotGoods = GoodsIn(reply["tPs"]),
            .planJackpotGoods = GoodsIn(reply["pPs"]),
            .pickersAmount = std::max(0, reply["pBe"].Int()),
            .maxPickerMultiplier = std::clamp(reply["pMr"].Int(), 1, mostInPicker),
            .pickerItemCollected = std::max(0, reply["iCd"].Int()),
            .pickerItemThreshold = std::max(0, reply["iThd"].Int()),
            .pickerAmountToBeAwarded = reply["nPAd"].Int()};
}

TablePlanConfigModel ReadPickerTables(const Json& reply)
{
    // The parser gets only the array. The plan's id lies beside it in the reply and is therefore
    // set afterwards.
    auto tables = TablePlanConfigModel::Parse(reply.NeedArray("iGCn"));
    tables.planId = reply["pId"].Int();
    return tables;
}

PickerActionModel ReadBox(const Json& reply)
{
    // The mini jackpots come under another key than in the progress, but in the same form, so both
    // share one reader.
    return {.totalPickers = std::max(0, ReadNumber(reply, "pBe")),
            .boxesState = ReadBoxes(reply.NeedArray("bSe")),
            .miniJackpots = foundation::ReadEach(reply.NeedArray("mJDa"), ReadMiniJackpot),
            .awardedGoods = GoodsIn(reply["bGLt"]),
            .miniJackpotAwardedGoods = GoodsIn(reply["mJGLt"])};
}

RequestSignature SignedPicker(const std::string& command, const Json& body = Json::Object(),
                              const char* prefix = commandPrefix)
{
    // Signs every request of the picker. Only the cheats pass another prefix.
    return {.command = command, .requestData = body, .signRequest = true, .commandPrefix = prefix};
}

}

Query<PickerPlanModel> PickerCommands::GetActivePlans()
{
    return {SignedPicker("getActivePlans"), ReadPickerPlan};
}

Query<PickerProgressModel> PickerCommands::GetUserPlanProgress()
{
    return {SignedPicker("getUserPlanProgress"), ReadPickerProgress};
}

Query<TablePlanConfigModel> PickerCommands::GetInGameConfigurations()
{
    // The board does not depend on these tables, so a failure need not disturb the player.
    return {SignedPicker("getInGameConfigurations").ThatFailsQuietly(), ReadPickerTables};
}

Query<PickerActionModel> PickerCommands::OpenBox(int boxIndex, int multiplier)
{
    const Json body = Json::Object({{"sBIx", boxIndex}, {"sMr", multiplier}});
    return {SignedPicker("openBox", body), ReadBox};
}

Query<TollgroveGoodsList> PickerCommands::CollectPrize(PrizeType type)
{
    const auto read = [type](const Json& reply) {
        // The id comes back as text, so "1" is expected for PrizeType::Plan. Throwing keeps the
        // goods of another prize from being returned as the one that was asked for.
        if (reply["pzId"].Text() != std::to_string(int(type)))
            throw Error("the prize is not the one that was asked for: " + reply["pzId"].Text());
        return GoodsIn(reply["gLt"]);
    };
    return {SignedPicker("collectPrize", Json::Object({{"pzId", int(type)}})), read};
}

Query<bool> PickerCommands::Cheat(const std::string& command, const Json& body)
{
    // The content of the reply does not matter. Getting as far as this reader is the success.
    return {SignedPicker(command, body, commandPrefixCheats), [](const Json&) { return true; }};
}

}
