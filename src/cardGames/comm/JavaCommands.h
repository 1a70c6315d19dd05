#pragma once

#include "common/comm/RequestSignature.h"

#include <cstdint>
#include <string>
#include <vector>

// The commands of the second backend: of which service, and with what. They are sent through
// CommManagerJava. "uId" is the player unless somebody else is given.
namespace cardGames::comm {

using common::comm::RequestSignature;
using engine::data::Json;

RequestSignature JavaCommand(std::string service, std::string command, std::vector<Json::Member> body);
Json::Member ThePlayer();

class JavaCommands {
    using Request = RequestSignature;
    using Text = std::string;

    // Ids of tables and matches go as text here.
    static Request OfMatch(Text service, Text command, const Text& tableId, const Text& matchTransId)
    {
        return JavaCommand(service, command, {ThePlayer(), {"tId", tableId}, {"mTId", matchTransId}});
    }
    static Text StartOrReconnect(bool isReconnect) { return isReconnect ? "reconnectGame" : "startGame"; }

public:
    // --- topical events
    static Request GetTopicalPlans()
    {
        return JavaCommand("topicalactivity", "getActivePlans", {ThePlayer(), {"aSId", 1}});
    }
    static Request GetTopicalDefilter()
    {
        return JavaCommand("topicalactivity", "getInGameConfigurations", {ThePlayer(), {"aSId", 1}});
    }
    static Request GetTopicalProgressData()
    {
        return JavaCommand("topicalactivity", "getUserPlanProgress", {ThePlayer()});
    }
    static Request ClaimTopicalRewards(int rewardId)
    {
        return JavaCommand("topicalactivity", "collectStagePrizes", {ThePlayer(), {"oId", rewardId}});
    }
    static Request ClaimTopicalProgressBarRewards(int checkpointId)
    {
        return JavaCommand("topicalactivity", "collectProgressbarCheckpointPrizes", {{"cOId", checkpointId}});
    }

    // --- quests
    static Request GetQuests() { return JavaCommand("quests", "getQuests", {ThePlayer()}); }
    static Request CollectStagePrizes(int questId, const std::vector<int>& stageIds)
    {
        return JavaCommand("quests", "collectStagePrizes",
                           {{"qId", questId}, ThePlayer(), {"sIds", stageIds}});
    }
    static Request GetEndGameQuestUpdate(int userId, int tableId, int64_t coinsForPointsPayout,
                                         int highlowgap)
    {
        return JavaCommand(
            "quests", "endGameSingle",
            {{"uId", userId}, {"tId", tableId}, {"cCn", coinsForPointsPayout}, {"hLCn", highlowgap}});
    }
    static Request GetQuestForGame(bool isReconnect, const Text& tableId, const Text& matchTransId)
    {
        return OfMatch("quests", StartOrReconnect(isReconnect), tableId, matchTransId);
    }
    static Request GetInGameFeaturesSpadesPostBid(const Text& tableId, const Text& matchTransId)
    {
        return OfMatch("quests", "deliveryPlanPostBid", tableId, matchTransId);
    }

    // --- what features need to know of a match
    static Request GetInGameFeatures(bool isReconnect, const Text& tableId, const Text& matchTransId)
    {
        return OfMatch("features", StartOrReconnect(isReconnect), tableId, matchTransId);
    }
    static Request GetCollectibleForGame(bool isReconnect, const Text& tableId, const Text& matchTransId)
    {
        return OfMatch("collectibles", StartOrReconnect(isReconnect), tableId, matchTransId);
    }

    // --- albums
    static Request GetActiveAlbums() { return JavaCommand("collectibles", "getAlbumsList", {ThePlayer()}); }
    static Request GetAlbumData(int albumId)
    {
        return JavaCommand("collectibles", "getAlbumData", {{"aId", albumId}, ThePlayer()});
    }
    static Request GetAlbumsArchive()
    {
        return JavaCommand("collectibles", "getAlbumsArchive", {ThePlayer()});
    }
    static Request GetAssignReactivatedAlbum(int albumId)
    {
        return JavaCommand("collectibles", "assignReactivatedAlbum", {{"aId", albumId}, ThePlayer()});
    }
    static Request GetClaimAlbumGoods(int albumId)
    {
        return JavaCommand("collectibles", "claimAlbumGoods", {{"aId", albumId}, ThePlayer()});
    }
    static Request GetClaimSetGoods(int albumId, int setId)
    {
        return JavaCommand("collectibles", "claimSetGoods", {{"sId", setId}, {"aId", albumId}, ThePlayer()});
    }
    static Request RequestRefreshUserBooster()
    {
        return JavaCommand("collectibles", "refreshUserBoosters", {ThePlayer()});
    }
    static Request RequestInGameConfigurations()
    {
        return JavaCommand("collectibles", "getInGameConfigurations", {ThePlayer()});
    }
    static Request OpenGift(int albumId)
    {
        return JavaCommand("collectibles", "openGift", {{"aId", albumId}, ThePlayer()});
    }
    static Request OpenPack(int packId, int albumId)
    {
        return JavaCommand("collectibles", "openPack", {{"pId", packId}, {"aId", albumId}, ThePlayer()});
    }
    static Request GetUseJoker(int cardId, int setId, int packId, int albumId)
    {
        return JavaCommand("collectibles", "useJoker",
                           {{"aId", albumId}, {"cId", cardId}, {"jId", packId}, {"sId", setId}, ThePlayer()});
    }
    static Request GetUseJokerAsDuplicates(int packId, int albumId)
    {
        return GetUseJoker(-1, -1, packId, albumId);
    }

    // --- the piggy bank
    static Request GetPiggy() { return JavaCommand("piggy", "getPiggy", {ThePlayer()}); }
    static Request GetEndGameSingleMatchPiggyUpdate(const Text& tableId, int userId, int64_t c4pContribution,
                                                    int64_t hiloContribution)
    {
        return JavaCommand(
            "piggy", "endGameSingle",
            {{"cCn", c4pContribution}, {"hLCn", hiloContribution}, {"tId", tableId}, {"uId", userId}});
    }
    static Request GetArenaEndGamePiggyUpdate(int xpDelta)
    {
        return JavaCommand("piggy", "endGameArena", {ThePlayer(), {"xDa", xpDelta}});
    }
    static Request GetArenaEndGamePiggyUpdate(int arenaId, int xpDelta, int stageId, int userId)
    {
        return JavaCommand("piggy", "endGameArena",
                           {{"aId", arenaId}, {"sId", stageId}, {"uId", userId}, {"xDa", xpDelta}});
    }

    // --- the session, and those who test and help
    static Request SendLoginRequest(const Text& gameId) // as an admin request
    {
        return JavaCommand("hybrid", "login", {ThePlayer(), {"aSId", 1}, {"gId", gameId}});
    }
    static Request GetDebugEnabled() { return JavaCommand("general", "accessClientLogs", {ThePlayer()}); }
    static Request GetUSerIdentity(int userId, int otherUserId)
    {
        return JavaCommand("agentsmith", "getUserIdentity", {{"uId", userId}, {"oUId", otherUserId}});
    }
};

}
