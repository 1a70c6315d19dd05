/*
 * Builds the requests of the topical events and pairs those for the game itself with the function
 * that turns their reply into model data. Three queries load the plan, the tables' filters and the
 * progress, which are the parts that a TopicalModel is made from, and a fourth claims a chest. The
 * requests for testers come without a parser. The methods keep no state and only return what the
 * caller has to send.
 */
#pragma once

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/topicals/TopicalModel.h"
#include "common/models/ModelParser.h"

namespace cardGames {

// The topical events' commands for the second backend.
class TopicalCommands {
    using Request = RequestSignature;
    using Text = std::string;

public:
    static Query<std::optional<TopicalActivityPlanData>> GetTopicalPlans()
    {
        // A reply that lists no plan parses to nullopt, which is an ordinary result and not a
        // failure.
        return {
            JavaCommand("topicalactivity", "getActivePlans", {ThePlayer(), {"aSId", 1}}).ThatFailsQuietly(),
            TopicalActivityPlanData::Parse};
    }
    static Query<std::vector<TopicalDefilteredData>> GetTopicalDefilter()
    {
        // Only the first configuration of the reply is read. Each filter in its list becomes one
        // entry of the result.
        return {JavaCommand("topicalactivity", "getInGameConfigurations", {ThePlayer(), {"aSId", 1}})
                    .ThatFailsQuietly(),
                [](const Json& reply) { return TopicalDefilteredData::Parse(reply["iGCn"][0]["dFr"]); }};
    }
    static Query<TopicalProgressData> GetTopicalProgressData()
    {
        return {JavaCommand("topicalactivity", "getUserPlanProgress", {ThePlayer()}).ThatFailsQuietly(),
                TopicalProgressData::Parse};
    }
    struct ClaimedChest {
        GoodsPointer goods;
        int64_t coins = -1; // the new balance
        bool isLast = false;
    };
    static Query<ClaimedChest> ClaimTopicalRewards(int rewardId)
    {
        // The chest is named by its orderId. Unlike the three loads above, the claim isn't marked
        // with ThatFailsQuietly.
        return {JavaCommand("topicalactivity", "collectStagePrizes", {ThePlayer(), {"oId", rewardId}}),
                [](const Json& reply) {
                    // The reply to a claim is read a second time as progress, to learn whether all
                    // chests are collected now. If it lists no chests, isLast stays false.
                    return ClaimedChest{ModelParser::ParsePrize(reply["sPs"]), reply["cBe"].Long(-1),
                                        TopicalProgressData::Parse(reply).IsFinished()};
                }};
    }

    // --- for testers, through CommManagerJava::SendAdminRequest
    static Request ResetBalanceTopical(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "resetTopicalItemsBalance",
                           {ThePlayer(), {"pId", planId}});
    }
    static Request PurgePlanTopical(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "purgeUserPlan", {ThePlayer(), {"pId", planId}});
    }
    static Request GetTopicalItem(int planId, int quantity)
    {
        return JavaCommand("admin/topicalactivity", "awardTopicalItems",
                           {ThePlayer(), {"qty", quantity}, {"pId", planId}});
    }
    static Request ResetTopicalFTUE(int planId)
    {
        return JavaCommand("admin/topicalactivity/", "restartFirstTimeUserExperience",
                           {ThePlayer(), {"pId", planId}});
    }
    static Request UpdateTopicalProgressBar(int balance)
    {
        return JavaCommand("admin/topicalactivity", "setBalance", {{"iBe", balance}});
    }
};

}
