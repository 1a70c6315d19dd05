#pragma once

#include "common/comm/RequestSignature.h"

#include <cstdint>
#include <string>
#include <vector>

namespace common::comm {

// The commands of the main backend, and what each takes. They are sent through CommManager. Whatever gives or
// costs something is signed.
class MainCommands {
    using Json = engine::data::Json;
    using Request = RequestSignature;
    using Text = std::string;

    static Request Plain(Text command, std::vector<Json::Member> body = {})
    {
        return {.Command = std::move(command), .RequestData = Json::Object(std::move(body))};
    }
    static Request Signed(Text command, std::vector<Json::Member> body = {})
    {
        return {
            .Command = std::move(command), .RequestData = Json::Object(std::move(body)), .SignRequest = true};
    }

public:
    // --- the player
    static Request OwnProfile(int level) { return Signed("playerProfile", {{"lel", level}}); }
    static Request ProfileOf(int userId) { return Signed("playerProfile", {{"tPId", userId}}); }
    static Request UpdateUserAvatar(const Json& avatar, const Text& nickName, bool withFacebookPicture);
    static Request GetOwnedCardDecks() { return Signed("getDeckInventory"); }
    static Request SetPreferredDeck(const Text& deckId)
    {
        return Signed("setPreferredDeck", {{"id", deckId}});
    }
    static Request AddInvitedFriend(const Text& friendId)
    {
        return Plain("addInvitedFriend", {{"frd", friendId}});
    }
    static Request DeleteUserAccount() { return Signed("revokeUser"); }
    // Apple wants to hear of it too.
    static Request DeleteUserAccount(const Text& authorizationCode, const Text& identityToken)
    {
        return Signed("revokeUser", {{"aCe", authorizationCode}, {"iTn", identityToken}});
    }

    // --- bonuses and offers
    struct Bonus {
        int type = 0;
        int subType = 0;
        int numOfFriends = 0;
        Text referralToken{};
        Text token{};
        int leaderboardRank = 0;
        std::vector<Text> senderIds{};
        bool isRedeem = false;
        Text imsMetadata{};
    };
    static Request ClaimBonus(const Bonus& bonus);
    static Request ClaimIMSBonus(const Json& actionValue, const Text& imsMetadata)
    {
        return Signed("claimDynamicBonus", {{"aVe", actionValue}, {"mDa", imsMetadata}});
    }
    static Request IMSExchange(int eventId, const Text& imsMetadata, const Json& actionValue)
    {
        return Signed("imsExchange", {{"eId", eventId}, {"mDa", imsMetadata}, {"aVe", actionValue}});
    }
    static Request IMSPullRequest(int eventId, Json additionalRequestData)
    {
        return {.Command = "ims", .RequestData = additionalRequestData.Set("eId", eventId)};
    }
    static Request TrackImpression(const Text& imsMetadata)
    {
        return Signed("trackImsImpression", {{"mDa", imsMetadata}});
    }

    // --- tables, missions and contests
    static Request GetTableData(const Text& tableId) { return Plain("getTable", {{"gTId", tableId}}); }
    static Request GetChallengesMission(bool swap) { return Plain(swap ? "swapChallenge" : "getChallenges"); }
    static Request ClaimSingleChallenge(const Text& missionId, const Text& challengeIndex)
    {
        return Signed("claimChallengePrize", {{"mId", missionId}, {"oId", challengeIndex}});
    }
    static Request ClaimMissionReward(int missionId)
    {
        return Signed("claimMissionPrize", {{"mId", missionId}});
    }
    static Request GetContests(bool ongoing, bool future, bool completed)
    {
        return Plain("getContests", {{"fUe", int(future)}, {"oGg", int(ongoing)}, {"cOd", int(completed)}});
    }
    static Request GetContestsPaytable(int paytableId)
    {
        return Plain("getContestsPayTable", {{"pOTs", std::vector{paytableId}}});
    }
    static Request GetContestsLeaderboard(int contestId)
    {
        return Plain("getContestsLeaderBoard", {{"ctId", contestId}});
    }
    static Request GetContestAwards() { return Plain("getContestsAwards"); }
    static Request GetContestsDynamicData(const std::vector<int>& contestIds)
    {
        return Plain("getContestsDynamicData", {{"ctIds", contestIds}, {"pPl", 1}, {"rak", 1}, {"tPs", 1}});
    }
    static Request ClaimContestReward(int contestId)
    {
        return Signed("claimContestPrize", {{"ctId", contestId}});
    }

    // --- reports
    // Without a player the id is null.
    static Request SendLoggingData(int appVersion, int platform, const Json& userId, const Text& type,
                                   const Text& log)
    {
        return Plain("saveLog",
                     {{"aVn", appVersion}, {"plm", platform}, {"uId", userId}, {"tId", type}, {"lDa", log}});
    }
    // "I" for interstitials, "RV" for rewarded videos.
    static Request SendAdData(const Text& kind, double revenue, std::string_view precision);
    static Request SavePushToken(const Text& pushToken, const Text& deviceId)
    {
        return Plain("savePushToken", {{"pTId", pushToken}, {"dId", deviceId}});
    }
    static Request UpdateUserIDFA(const Text& deviceId, const Text& idfa, int status)
    {
        return Plain("updateExternalTracking", {{"dId", deviceId}, {"aId", idfa}, {"eTSs", status}});
    }

    // --- for testers
    static Request SetMission(int userId, int missionId, int challengeIndex, int progress)
    {
        return Plain("cheatMission",
                     {{"uId", userId}, {"mId", missionId}, {"oId", challengeIndex}, {"cPs", progress}});
    }
};

}
