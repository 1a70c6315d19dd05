#include "features/battlePass/BattlePassCommands.h"

#include "features/framework/goods/GoodsParsers.h"

namespace features::battlePass {

namespace {

constexpr const char* COMMAND_BASE = "battlepass";
constexpr const char* CHEATS_COMMAND_BASE = "battlepass/cheat";

BattlePassPlan ReadPlan(const Json& reply)
{
    BattlePassPlan plan{.PlanID = reply.Need<int>("pId"),
                        .StartDate = reply["sDe"].Long(),
                        .EndDate = reply.Need<int64_t>("eDe"),
                        .backgroundPath = reply["iAs"][0].Text(),
                        .logoPath = reply["iAs"][1].Text()};
    for (const Json& product : reply["tCPe"])
        plan.Products.push_back({.Price = product["tCt"].Text(),
                                 .ProductID = product["pId"].Text(),
                                 .ExternalProductID = product["ePId"].Text()});
    return plan;
}

BattlePassStepModel ReadStep(const Json& step)
{
    const int number = step.Need<int>("oId");
    return {.ID = number,
            .Threshold = number == 0 ? 0 : step["tHd"].Int(),
            .Status = step["sTe"].Text(),
            .Prize = TollgroveGoodsJsonParser::ParseGoodsList(step["gLt"])};
}

BattlePassProgress ReadProgress(const Json& reply)
{
    BattlePassProgress progress{.CurrentProgress = std::max(0, reply.Need<int>("bBe")),
                                .CurrentStage = std::max(0, reply["cSe"].Int()),
                                .VaultState = reply["vSe"].Text(),
                                .VaultCompletedBulk = reply["cBNm"].Int(),
                                .VaultBulkThreshold = reply["vBTd"].Int(),
                                .VaultBulkCoinsPrize = reply["vBCPe"].Long(),
                                .maxVaultStep = reply["mNBs"].Long(-1)};
    for (const Json& tier : reply.NeedArray("bTs")) {
        BattlePassTierModel row{.Eligible = tier["iEe"].Bool()};
        for (const Json& step : tier["bSs"])
            row.Steps.push_back(ReadStep(step));
        progress.Tiers.push_back(std::move(row));
    }
    return progress;
}

Query<TollgroveGoodsList> Collect(const Json& body)
{
    return {
        {.Command = "collectStagePrizes", .RequestData = body, .CommandPrefix = COMMAND_BASE},
        [](const Json& reply) { return TollgroveGoodsJsonParser::ParseGoodsList(reply.NeedArray("sPs")); }};
}

Query<bool> Cheat(const char* command, const Json& body)
{
    return {{.Command = command, .RequestData = body, .CommandPrefix = CHEATS_COMMAND_BASE},
            [](const Json&) { return true; }};
}

}

Query<BattlePassPlan> BattlePassCommands::GetActivePlan()
{
    return {{.Command = "getActivePlan", .CommandPrefix = COMMAND_BASE}, ReadPlan};
}

BattlePassLeftovers BattlePassCommands::ReadLeftovers(const Json& reply)
{
    if (!reply.Has("aVCs"))
        return {};
    const Json& goods = reply["uPPPs"];
    return {.OldGoods = TollgroveGoodsJsonParser::ParseGoodsList(goods ? goods : Json::Array()),
            .awardedVault = reply["aVCs"].Long(),
            .logoPath = reply["pPIAs"][1].Text()};
}

Query<BattlePassProgress> BattlePassCommands::GetUserPlanProgress()
{
    return {{.Command = "getUserPlanProgress", .CommandPrefix = COMMAND_BASE}, ReadProgress};
}

Query<TollgroveGoodsList> BattlePassCommands::CollectStagePrizes(Tier tier, int stage)
{
    return Collect(Json::Object({{"tOId", std::to_string(int(tier))}, {"sOId", std::to_string(stage)}}));
}

Query<TollgroveGoodsList> BattlePassCommands::CollectAllPrizes()
{
    return Collect(Json::Object({{"all", true}}));
}

Query<bool> BattlePassCommands::PurgePlanCheat()
{
    return Cheat("purgePlanUser", Json::Object());
}

Query<bool> BattlePassCommands::SetBalanceCheat(int balance)
{
    return Cheat("setBalance", Json::Object({{"bBe", balance}}));
}

Query<bool> BattlePassCommands::SetStepCheat(int step)
{
    return Cheat("setStage", Json::Object({{"sOId", step}}));
}

Query<bool> BattlePassCommands::SetTierCheat(Tier tier, bool eligible)
{
    return Cheat("setTierEligibility",
                 Json::Object({{"tOId", int(tier)}, {"tEy", eligible ? "True" : "False"}}));
}

}
