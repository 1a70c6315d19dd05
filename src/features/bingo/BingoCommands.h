/*
 * Pairs each bingo request with the function that reads its reply, so a caller gets a typed result
 * from one Query. Nothing is sent here; the controller passes the queries to its sending methods.
 * All of them are built by Request, which marks them for signing and sets the usual prefix, and
 * the testers' commands then replace that prefix.
 */
#pragma once

#include "features/bingo/BingoRestParser.h"
#include "foundation/Query.h"

namespace features::bingo {

// The requests of the bingo service.
class BingoCommands {
public:
    static constexpr const char* commandPrefix = "bingo";
    static constexpr const char* commandCheatsPrefix = "bingo/cheat";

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
        // The amount only chooses between two kinds of draw: 1 sends 0, while 3 and 10 both send
        // 1. The exact number never reaches the server.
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
    static Query<BingoUseMagnetBoosterModel> UseMagnet(int tierIndex, int tileIndex1, int tileIndex2)
    {
        // Both tiles lie on the same card, and they are sent as one list in the given order.
        return {Request("useMagnetBooster",
                        {{"trIdx", tierIndex}, {"teIdxs", std::vector{tileIndex1, tileIndex2}}}),
                BingoRestParser::ParseUseMagnetBoosterCommand};
    }
    static Query<BingoUseBlockBreakerBoosterModel> UseBlockBreaker(int tierIndex, int tileIndex)
    {
        return {Request("useBlockBreakerBooster", {{"trIdx", tierIndex}, {"teIdx", tileIndex}}),
                BingoRestParser::ParseUseBlockBreakerBoosterCommand};
    }
    static Query<bool> EndFtue()
    {
        // The content of the reply isn't read; that it came is enough for true.
        return {Request("setFtueCompleted"), [](const Json&) { return true; }};
    }

    // --- for testers
    static Query<bool> Cheat(std::string command, std::vector<Json::Member> data = {})
    {
        RequestSignature request = Request(std::move(command), std::move(data));
        // Request has already set the usual prefix, so this has to come after it. The reply says
        // nothing about the new state, which the caller has to request.
        request.commandPrefix = commandCheatsPrefix;
        return {request, [](const Json&) { return true; }};
    }
    static Query<BingoDrawBallModel> DrawBalls(const std::vector<int>& balls)
    {
        // The reply is read like that of DrawBall, so a draw with chosen balls can go through the
        // controller's Draw as any other.
        RequestSignature request = Request("drawCustomBingoBalls", {{"bLt", balls}});
        request.commandPrefix = commandCheatsPrefix;
        return {request, BingoRestParser::ParseDrawBallCommand};
    }

private:
    static RequestSignature Request(std::string command, std::vector<Json::Member> data = {})
    {
        // Designated initializers have to keep the order in which RequestSignature declares its
        // fields. Without data the request carries an object with no members.
        return {.command = std::move(command),
                .requestData = Json::Object(std::move(data)),
                .signRequest = true,
                .commandPrefix = commandPrefix};
    }
};

}
