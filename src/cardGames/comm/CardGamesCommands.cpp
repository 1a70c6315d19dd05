#include "cardGames/comm/CardGamesCommands.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSModelParser.h"
#include "common/platform/analytics/TrackingManager.h"

#include <algorithm>
#include <iterator>

namespace cardGames {

using Claim = CardGamesCommands::Claim;
using Parser = CardGamesModelParser;

namespace {

Claim ReadClaim(const Json& reply)
{
    return {reply["cBe"].Long(-1), Parser::ParseBonusAwarded(reply["bAd"])};
}

Claim ReadGoods(const Json& reply)
{
    return {reply["cBe"].Long(-1), {.goodsList = Parser::ParseGoodsList(reply["rGs"])}};
}

Claim ReadMissionReward(const Json& reply)
{
    Claim claim = ReadGoods(reply);
    if (auto& coins = claim.bonusAwarded.goodsList->m_additionalCoins; !coins.empty())
        coins.front().SetIsValueSet(true);
    return claim;
}

Parser::Missions TakeMissions(const Json& reply)
{
    const auto models = ModelManager::Instance();
    Parser::Missions result = Parser::ParseMissions(reply);
    for (const auto& mission : result.missions)
        models->SetMission(mission);
    if (std::ranges::any_of(result.missions, [](const auto& mission) {
            return !Mission::IsAdHocMission(mission->m_missionType);
        }))
        models->SetDailyMissions(result.missions);
    return result;
}

}

// --- the player

RequestSignature CardGamesCommands::UpdateUserAvatar(const Json& avatar, const Text& nickName,
                                                     bool withFacebookPicture)
{
    Request request = Plain("updateUserInfo", {{"avr", avatar}});
    if (!nickName.empty())
        request.RequestData.Set("nie", nickName);
    if (withFacebookPicture)
        request.RequestData.Set("uFA", true);
    return request;
}

// --- claims

// The reply to a claim may carry a new store.
Query<Claim> CardGamesCommands::WithOffers(Request request, Claim (*read)(const Json& reply))
{
    return {std::move(request), [read](const Json& reply) {
                Claim claim = read(reply);
                OrLeaveOut("store", [&] {
                    ModelManager::Instance()->SetCashier(Parser::ParseCashier(reply["ims"]["bPe"]));
                });
                TakeOffers(reply);
                if (const auto purchases = PurchaseController::Instance())
                    purchases->UpdatePurchaser(ModelManager::Instance()->m_cashier);
                return claim;
            }};
}

Query<Claim> CardGamesCommands::ClaimBonus(const Bonus& bonus)
{
    Request request = Signed("claimBonus", {{"bTe", bonus.type},
                                            {"bSTe", bonus.subType},
                                            {"nFs", bonus.numOfFriends},
                                            {"iCe", bonus.referralToken}});
    if (!bonus.token.empty())
        request.RequestData.Set("bTn", bonus.token);
    Json source = Json::Object({{"uRe", bonus.leaderboardRank}});
    if (!bonus.senderIds.empty())
        source.Set("sId", bonus.senderIds);
    request.RequestData.Set("eUD", source).Set("iRm", int(bonus.isRedeem));
    if (!bonus.imsMetadata.empty())
        request.RequestData.Set("mDa", bonus.imsMetadata);
    return WithOffers(std::move(request), ReadClaim);
}

Query<Claim> CardGamesCommands::ClaimIMSBonus(const IMSActionValue* actionValue, const Text& imsMetadata)
{
    return WithOffers(Signed("claimDynamicBonus", {{"aVe", IMSModelParser::SerializeActionValue(actionValue)},
                                                   {"mDa", imsMetadata}}),
                      ReadGoods);
}

Query<Claim> CardGamesCommands::ClaimSingleChallenge(const Text& missionId, const Text& challengeIndex)
{
    return {Signed("claimChallengePrize", {{"mId", missionId}, {"oId", challengeIndex}}), ReadGoods};
}

Query<CardGamesCommands::ChallengesClaim> CardGamesCommands::ClaimChallenges(const Text& missionId)
{
    return {Signed("claimChallengesPrizes", {{"mId", missionId}}), [](const Json& reply) {
                ChallengesClaim claim{reply["cBe"].Long(-1), {}};
                for (const Json& challenge : reply["cPs"])
                    claim.imsGoodsList.push_back(
                        {Parser::ParseGoodsList(challenge["rGs"]), challenge["oId"].Int()});
                return claim;
            }};
}

Query<Claim> CardGamesCommands::ClaimMissionReward(int missionId)
{
    return {Signed("claimMissionPrize", {{"mId", missionId}}), ReadMissionReward};
}

Query<Claim> CardGamesCommands::ClaimContestReward(int contestId)
{
    return {Signed("claimContestPrize", {{"ctId", contestId}}), ReadClaim};
}

// --- purchases

Query<Claim> CardGamesCommands::Purchase(Request request)
{
    return WithOffers(std::move(request), [](const Json& reply) {
        OrLeaveOut("mission update", [&] {
            if (!reply["chs"].IsEmpty())
                CardGamesCommManager::OnMissionUpdatedFromPurchase(Parser::ParseMissionUpdate(reply["chs"]));
        });
        return ReadGoods(reply);
    });
}

Query<CardGamesCommands::BoughtItem> CardGamesCommands::BuyItem(const Text& itemData, const Text& imsMetadata)
{
    return {Signed("buyItem", {{"iDa", itemData}, {"mDa", imsMetadata}}), [](const Json& reply) {
                return BoughtItem{reply["iId"].Text(), reply["cBe"].Long(-1)};
            }};
}

Query<CardGamesCommands::ArenaEntry> CardGamesCommands::ArenaBuyIn(bool rebuy, int arenaId)
{
    return {Plain("buyInArena", {{"aId", arenaId}, {"iRy", rebuy}}), [](const Json& reply) {
                return ArenaEntry{reply["aSId"].Int(), reply["cBe"].Long(-1)};
            }};
}

// --- missions

Query<Parser::Missions> CardGamesCommands::GetChallengesMission(bool swap)
{
    return {Plain(swap ? "swapChallenge" : "getChallenges"), TakeMissions};
}

// --- contests

Query<Parser::Contests> CardGamesCommands::GetContests(bool ongoing, bool future, bool completed)
{
    return {Plain("getContests", {{"fUe", int(future)}, {"oGg", int(ongoing)}, {"cOd", int(completed)}}),
            [](const Json& reply) {
                auto contests = Parser::ParseContests(reply["cOts"]);
                ModelManager::Instance()->m_contestList->SetContests(contests);
                return contests;
            }};
}

Query<CardGamesCommands::Paytable> CardGamesCommands::GetContestsPaytable(int paytableId)
{
    return {Plain("getContestsPayTable", {{"pOTs", std::vector{paytableId}}}), [](const Json& reply) {
                const Json& paytable = reply["pOTs"][0];
                return Paytable{Parser::ParsePaytable(paytable), paytable};
            }};
}

Query<CardGamesCommands::Leaderboard> CardGamesCommands::GetContestsLeaderboard(int contestId)
{
    return {Plain("getContestsLeaderBoard", {{"ctId", contestId}}), [](const Json& reply) {
                return Leaderboard{reply["ctId"].Int(), Parser::ParseContestPlayers(reply["pLs"])};
            }};
}

Query<CardGamesCommands::MiniLeaderboard> CardGamesCommands::GetContestsMiniLeaderboard(int contestId)
{
    return {Plain("getContestsMiniLeaderBoard", {{"ctId", contestId}, {"rNm", 1}}), [](const Json& reply) {
                return MiniLeaderboard{reply["ctId"].Int(), Parser::ParseContestPlayers(reply["tOp3"]),
                                       Parser::ParseContestPlayers(reply["pLs"])};
            }};
}

Query<std::vector<ClaimContestData>> CardGamesCommands::GetContestAwards()
{
    return {Plain("getContestsAwards"), [](const Json& reply) {
                const auto awards = Parser::ParseAwards(reply["cAd"]);
                const auto tracking = TrackingManager::Instance();
                for (const ClaimContestData& award : awards) {
                    if (tracking && award.m_contest_rank == 1)
                        tracking->AppsFlyerTrackOneTimeEvent("ContestWinner");
                    if (tracking && award.m_contest_coins_prize > 0)
                        tracking->AppsFlyerTrackOneTimeEvent("ContestInTheMoney");
                }
                return awards;
            }};
}

Query<std::vector<ContestDynamicData>>
CardGamesCommands::GetContestsDynamicData(const std::vector<int>& contestIds)
{
    return {Plain("getContestsDynamicData", {{"ctIds", contestIds}, {"pPl", 1}, {"rak", 1}, {"tPs", 1}}),
            Parser::ParseDynamicDataList};
}

// --- reports

RequestSignature CardGamesCommands::SendAdData(const Text& kind, double revenue, std::string_view precision)
{
    constexpr std::string_view known[] = {"publisher_defined", "exact", "estimated", "undefined"};
    const auto code = std::ranges::find(known, precision) - std::begin(known) + 1; // 5 for all others
    return Signed("saveAdsData", {{"tye", kind}, {"pRe", revenue}, {"ePe", code}});
}

}
