#pragma once

#include "cardGames/albums/CollectiblesModelParser.h"
#include "cardGames/piggy/PiggyModelParser.h"
#include "cardGames/quests/QuestModelParser.h"
#include "foundation/Query.h"

#include <cstdint>
#include <string>
#include <vector>

// The commands of the second backend, which are sent through CommManagerJava. "uId" is the signed-in player
// unless a parameter names another.
namespace cardGames {

RequestSignature JavaCommand(std::string service, std::string command, std::vector<Json::Member> body);
Json::Member ThePlayer();

class JavaCommands {
    using Request = RequestSignature;
    using Text = std::string;
    using Collectibles = CollectiblesModelParser;
    using Piggy = PiggyModelParser;
    using Quests = QuestModelParser;

    // These commands send table and match ids as text.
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
    static Query<std::shared_ptr<QuestsList>> GetQuests()
    {
        return {JavaCommand("quests", "getQuests", {ThePlayer()}),
                [](const Json& reply) { return Quests::ParseQuestsData(reply["uQDa"]); }};
    }
    static Request CollectStagePrizes(int questId, const std::vector<int>& stageIds)
    {
        return JavaCommand("quests", "collectStagePrizes",
                           {{"qId", questId}, ThePlayer(), {"sIds", stageIds}});
    }
    static Query<EndGameQuestData> GetEndGameQuestUpdate(int userId, int tableId,
                                                         int64_t coinsForPointsPayout, int highlowgap)
    {
        return {JavaCommand(
                    "quests", "endGameSingle",
                    {{"uId", userId}, {"tId", tableId}, {"cCn", coinsForPointsPayout}, {"hLCn", highlowgap}}),
                Quests::ParseEndGameQuestData};
    }
    static Query<std::vector<QuestBoostAward>> GetQuestForGame(bool isReconnect, const Text& tableId,
                                                               const Text& matchTransId)
    {
        return {OfMatch("quests", StartOrReconnect(isReconnect), tableId, matchTransId),
                Quests::ParseQuestForGame};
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
    struct Albums {
        Collectibles::Albums active;
        Collectibles::Albums reactivation; // old ones that can be opened again
    };
    static Query<Albums> GetActiveAlbums()
    {
        return {JavaCommand("collectibles", "getAlbumsList", {ThePlayer()}), [](const Json& reply) {
                    return Albums{Collectibles::ParseColleciblesActiveAlbums(reply),
                                  Collectibles::ParseReactivationAlbums(reply)};
                }};
    }
    // Collectibles::ParseColleciblesAlbumData fills the album.
    static Request GetAlbumData(int albumId)
    {
        return JavaCommand("collectibles", "getAlbumData", {{"aId", albumId}, ThePlayer()});
    }
    static Query<Collectibles::Albums> GetAlbumsArchive()
    {
        return {JavaCommand("collectibles", "getAlbumsArchive", {ThePlayer()}),
                Collectibles::ParseColleciblesActiveAlbums};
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
    static Query<std::vector<BoosterUserData>> RequestRefreshUserBooster()
    {
        return {JavaCommand("collectibles", "refreshUserBoosters", {ThePlayer()}),
                Collectibles::ParseAlbumBoosterData};
    }
    static Query<Collectibles::Configurations> RequestInGameConfigurations()
    {
        return {JavaCommand("collectibles", "getInGameConfigurations", {ThePlayer()}),
                Collectibles::ParseCollectiblesLobbyFilterConfig};
    }
    static Query<GiftModel> OpenGift(int albumId, const std::shared_ptr<CollectiblesAlbumModel>& currentAlbum)
    {
        return {
            JavaCommand("collectibles", "openGift", {{"aId", albumId}, ThePlayer()}),
            [=](const Json& reply) { return Collectibles::ParseOpenGift(albumId, reply, *currentAlbum); }};
    }
    using OpenedPack = CollectiblesOpenPackModel;
    static Query<OpenedPack> OpenPack(int packId, int albumId)
    {
        return {JavaCommand("collectibles", "openPack", {{"pId", packId}, {"aId", albumId}, ThePlayer()}),
                [=](const Json& reply) { return Collectibles::ParseOpenPack(albumId, packId, reply); }};
    }
    static Query<OpenedPack> GetUseJoker(int cardId, int setId, int packId, int albumId)
    {
        return {
            JavaCommand("collectibles", "useJoker",
                        {{"aId", albumId}, {"cId", cardId}, {"jId", packId}, {"sId", setId}, ThePlayer()}),
            [=](const Json& reply) { return Collectibles::ParseOpenPack(albumId, packId, reply); }};
    }
    static Query<OpenedPack> GetUseJokerAsDuplicates(int packId, int albumId)
    {
        return GetUseJoker(-1, -1, packId, albumId);
    }

    // --- the piggy bank
    static Query<std::shared_ptr<UserPiggyData>> GetPiggy()
    {
        return {JavaCommand("piggy", "getPiggy", {ThePlayer()}), Piggy::ParseUserPiggyData};
    }
    static Query<EndGamePiggyData> GetEndGameSingleMatchPiggyUpdate(const Text& tableId, int userId,
                                                                    int64_t c4pContribution,
                                                                    int64_t hiloContribution)
    {
        return {
            JavaCommand(
                "piggy", "endGameSingle",
                {{"cCn", c4pContribution}, {"hLCn", hiloContribution}, {"tId", tableId}, {"uId", userId}}),
            Piggy::ParseEndGamePiggyData};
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

    // --- the session, testing and support
    // Send this as an admin request. The result is whether the match that the login reported is still
    // running.
    static Query<bool> SendLoginRequest(const Text& gameId)
    {
        return {JavaCommand("hybrid", "login", {ThePlayer(), {"aSId", 1}, {"gId", gameId}}),
                [](const Json& reply) { return reply["sTr"].Bool(true); }};
    }
    // Whether the player may see the log.
    static Query<bool> GetDebugEnabled()
    {
        return {JavaCommand("general", "accessClientLogs", {ThePlayer()}),
                [](const Json& reply) { return reply["aCe"].Bool(); }};
    }
    static Request GetUSerIdentity(int userId, int otherUserId)
    {
        return JavaCommand("agentsmith", "getUserIdentity", {{"uId", userId}, {"oUId", otherUserId}});
    }
};

}
