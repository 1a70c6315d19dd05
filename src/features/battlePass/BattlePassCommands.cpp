/*
 * Builds the queries to the battle pass service, each of which pairs a request with the function
 * that reads its reply. Nothing is sent here; the controller sends them. The readers translate the
 * service's short keys into the model's types, and the tester commands share one helper with a
 * command prefix of their own.
 */
#include "features/battlePass/BattlePassCommands.h"

#include "features/framework/goods/GoodsParsers.h"
#include "foundation/Lists.h"

namespace features::battlePass {

namespace {

constexpr const char* commandBase = "battlepass";
constexpr const char* cheatsCommandBase = "battlepass/cheat";

BattlePassPlan ReadPlan(const Json& reply)
{
    // The images are told apart by position alone: first the background, then the logo.
    BattlePassPlan plan{.planID = ReadNumber(reply, "pId"),
                        .startDate = reply["sDe"].Long(),
                        .endDate = reply.Need<int64_t>("eDe"),
                        .backgroundPath = reply["iAs"][0].Text(),
                        .logoPath = reply["iAs"][1].Text()};
    for (const Json& product : reply["tCPe"])
        plan.products.push_back({.price = product["tCt"].Text(),
                                 .productID = product["pId"].Text(),
                                 .externalProductID = product["ePId"].Text()});
    return plan;
}

BattlePassStepModel ReadStep(const Json& step)
{
    const int number = ReadNumber(step, "oId");
    // Step 0 is the start of the ladder, so its threshold is 0 whatever the reply says.
    return {.id = number,
            .threshold = number == 0 ? 0 : step["tHd"].Int(),
            .status = step["sTe"].Text(),
            .prize = TollgroveGoodsJsonParser::ParseOptionalGoods(step["gLt"])};
}

BattlePassProgress ReadProgress(const Json& reply)
{
    // Balance and stage never fall below 0, so a balance of -3 reads as 0. The controller relies
    // on this when it uses -1 for a season of which the player has seen nothing.
    BattlePassProgress progress{.currentProgress = std::max(0, ReadNumber(reply, "bBe")),
                                .currentStage = std::max(0, reply["cSe"].Int()),
                                .vaultState = reply["vSe"].Text(),
                                .vaultCompletedBulk = reply["cBNm"].Int(),
                                .vaultBulkThreshold = reply["vBTd"].Int(),
                                .vaultBulkCoinsPrize = reply["vBCPe"].Long(),
                                .maxVaultStep = reply["mNBs"].Long(-1)};
    for (const Json& tier : reply.NeedArray("bTs")) {
        BattlePassTierModel row{.eligible = tier["iEe"].Bool()};
        // The steps keep the order of the reply. CollectStep uses one index for the chosen row and
        // the free one, so the rows have to correspond.
        for (const Json& step : tier["bSs"])
            row.steps.push_back(ReadStep(step));
        progress.tiers.push_back(std::move(row));
    }
    return progress;
}

Query<bool> Cheat(const char* command, const Json& body)
{
    // The content of the reply does not matter; a reply that gets as far as this reader counts as
    // success.
    return {{.command = command, .requestData = body, .commandPrefix = cheatsCommandBase},
            [](const Json&) { return true; }};
}

}

Query<BattlePassPlan> BattlePassCommands::GetActivePlan()
{
    // The answer pays what the last season has left.
    return {{.command = "getActivePlan", .commandPrefix = commandBase, .movesGoods = true}, ReadPlan};
}

BattlePassLeftovers BattlePassCommands::ReadLeftovers(const Json& reply)
{
    // Either a vault payment or unclaimed prizes are enough for leftovers. With neither key the
    // result is empty, which the controller takes as nothing to report.
    if (!reply.Has("aVCs") && !reply.Has("uPPPs"))
        return {};
    return {.oldGoods = TollgroveGoodsJsonParser::ParseOptionalGoods(reply["uPPPs"]),
            .awardedVault = reply["aVCs"].Long(),
            .logoPath = reply["pPIAs"][1].Text()};
}

Query<BattlePassProgress> BattlePassCommands::GetUserPlanProgress()
{
    return {{.command = "getUserPlanProgress", .commandPrefix = commandBase}, ReadProgress};
}

Query<TollgroveGoodsList> BattlePassCommands::CollectStagePrizes(Tier tier, int stage)
{
    // This command sends both IDs as text, stage 4 as "4", whereas the tester commands below send
    // them as numbers.
    const Json body = Json::Object({{"tOId", std::to_string(int(tier))}, {"sOId", std::to_string(stage)}});
    return {{.command = "collectStagePrizes", .requestData = body, .commandPrefix = commandBase},
            [](const Json& reply) { return TollgroveGoodsJsonParser::ParseOptionalGoods(reply["sPs"]); }};
}

Query<bool> BattlePassCommands::PurgePlanCheat()
{
    return Cheat("purgePlanUser", Json::Object());
}

Query<bool> BattlePassCommands::SetBalanceCheat(int balance)
{
    // The service sets this balance and does not add to it, so the caller passes the sum.
    return Cheat("setBalance", Json::Object({{"bBe", balance}}));
}

Query<bool> BattlePassCommands::SetStepCheat(int step)
{
    return Cheat("setStage", Json::Object({{"sOId", step}}));
}

Query<bool> BattlePassCommands::SetTierCheat(Tier tier, bool eligible)
{
    // The eligibility travels as the text "True" or "False", not as a JSON boolean.
    return Cheat("setTierEligibility",
                 Json::Object({{"tOId", int(tier)}, {"tEy", eligible ? "True" : "False"}}));
}

}
