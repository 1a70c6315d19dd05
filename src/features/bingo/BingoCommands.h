#pragma once

#include "features/bingo/BingoRestParser.h"
#include "foundation/Query.h"

namespace features::bingo {

// The requests of the bingo service.
class BingoCommands {
public:
    static constexpr const char* COMMAND_PREFIX = "bingo";
    static constexpr const char* COMMAND_CHEATS_PREFIX = "bingo/cheat";

    static Query<BingoPlanModel> GetBingoPlan()
    {
        return {Request("getActivePlan"), BingoRestParser::ParsePlanCommand};
    }
    static Query<BingoProgressModel> GetPlanProgress()
    {
        return {Request("getUserPlanProgress"), BingoRestParser::ParseProgressCommand};
    }
    static Query<BingoDrawBallModel> DrawBall(int amount)
    {
        return {Request("drawBingoBall", {{"dBId", amount > 1 ? 1 : 0}}),
                BingoRestParser::ParseDrawBallCommand};
    }
    static Query<BingoCollectionModel> CollectTier(int tierIndex)
    {
        return {Request("collectTierJackpot", {{"tIdx", tierIndex}}),
                BingoRestParser::ParseBingoCollectionCommand};
    }
    static Query<BingoCollectionModel> CollectPlan()
    {
        return {Request("collectPlanJackpot"), BingoRestParser::ParseBingoCollectionCommand};
    }
    static Query<BingoUseJokerBoosterModel> UseJoker(int tierIndex, int tileIndex)
    {
        return {Request("useJokerBooster", {{"trIdx", tierIndex}, {"teIdx", tileIndex}}),
                BingoRestParser::ParseUseJokerBoosterCommand};
    }
    static Query<BingoUseMagnetBoosterModel> UseMagnet(int tierIndex, int tileIndex_1, int tileIndex_2)
    {
        return {Request("useMagnetBooster",
                        {{"trIdx", tierIndex}, {"teIdxs", std::vector{tileIndex_1, tileIndex_2}}}),
                BingoRestParser::ParseUseMagnetBoosterCommand};
    }
    static Query<BingoUseBlockBreakerBoosterModel> UseBlockBreaker(int tierIndex, int tileIndex)
    {
        return {Request("useBlockBreakerBooster", {{"trIdx", tierIndex}, {"teIdx", tileIndex}}),
                BingoRestParser::ParseUseBlockBreakerBoosterCommand};
    }
    static Query<bool> EndFtue()
    {
        return {Request("setFtueCompleted"), [](const Json&) { return true; }};
    }

    // --- for testers
    static Query<bool> Cheat(std::string command, std::vector<Json::Member> data = {})
    {
        RequestSignature request = Request(std::move(command), std::move(data));
        request.CommandPrefix = COMMAND_CHEATS_PREFIX;
        return {request, [](const Json&) { return true; }};
    }
    static Query<BingoDrawBallModel> DrawBalls(const std::vector<int>& balls)
    {
        RequestSignature request = Request("drawCustomBingoBalls", {{"bLt", balls}});
        request.CommandPrefix = COMMAND_CHEATS_PREFIX;
        return {request, BingoRestParser::ParseDrawBallCommand};
    }

private:
    static RequestSignature Request(std::string command, std::vector<Json::Member> data = {})
    {
        return {.Command = std::move(command),
                .RequestData = Json::Object(std::move(data)),
                .SignRequest = true,
                .CommandPrefix = COMMAND_PREFIX};
    }
};

}
