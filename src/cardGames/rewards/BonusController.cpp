#include "cardGames/rewards/BonusController.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/Balances.h"
#include "common/base/Log.h"
#include "common/marketing/IMSInteractionZone.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/LoggerController.h"

namespace cardGames {

REGISTER_COMPONENT(BonusController)

struct BonusController::Reply {
    std::shared_ptr<BonusAwarded> awarded{}; // null after a failure
    bool isReported = false; // a popup about a lost session or maintenance is open, and must stay
    bool isUnanswered = false;
};

namespace {

using BonusTypes = Bonus::BonusTypes;

constexpr std::string_view videoButtonLocation = "F5";
constexpr double tokenWaitLimit = 5;

void UpdateBonusModel(BonusTypes type, const BonusAwarded& awarded)
{
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    if (bonus && awarded.isLastOfDay)
        bonus->isEntitled = false;
    if (const auto timed = std::dynamic_pointer_cast<BonusInterval>(bonus)) {
        timed->SetInterval(awarded.interval);
        bonus->isEntitled = false;
    }
    if (const auto daily = std::dynamic_pointer_cast<DailyBonus>(bonus))
        daily->nextStep = awarded.nextStep;
    if (const auto invite = std::dynamic_pointer_cast<InviteBonus>(bonus))
        TrackingManager::Instance()->AppsFlyerTrackIncrementalEvent(
            "FriendsJoined", int(invite->inviters.size()), {3, 5, 10}, true);
}

}

// --- claims

template <class Query>
void BonusController::Send(const Query& query, std::function<void(const Reply&)> answered)
{
    const auto ended = std::make_shared<Reply>();
    RequestSignature request = query.Then(this, [this, ended, answered](const auto& claim) {
        Reply reply = *ended;
        if (claim) {
            reply.awarded = std::make_shared<BonusAwarded>(claim->bonusAwarded);
            reply.awarded->credited =
                Balances::Credit(*reply.awarded->goodsList, {.coins = claim->newCoinsBalance});
        }
        answered(reply);
        if (claim)
            BonusClaimed.Raise();
    });
    request.onResponse = [ended, respond = request.onResponse](const Response& response) {
        ended->isReported = response.isReported;
        ended->isUnanswered =
            response.end == RequestEnd::Unreachable || response.end == RequestEnd::Unreadable;
        respond(response);
    };
    CardGamesCommManager::Instance()->SendRequest(std::move(request));
}

void BonusController::ClaimBonus(const Claim& claim, BonusClaimedDelegate claimed)
{
    if (claim.type == BonusTypes::RewardedSlotVideoBonus && std::exchange(m_isWatchedDailyRV, true))
        LoggerController::Instance()->SendLogDataToServer("DailyRVBonus", "DailyRVBonus");

    Send(CardGamesCommands::ClaimBonus({.type = int(claim.type),
                                        .subType = claim.subType,
                                        .numOfFriends = int(claim.senderIds.size()),
                                        .referralToken = claim.referralToken,
                                        .token = claim.token,
                                        .leaderboardRank = claim.leaderboardRank,
                                        .senderIds = claim.senderIds,
                                        .isRedeem = claim.isRedeem,
                                        .imsMetadata = claim.imsMetadata}),
         [this, claim, claimed](const Reply& reply) {
             OnBonusReply(claim, reply);
             claimed(reply.awarded);
         });
}

void BonusController::OnBonusReply(const Claim& claim, const Reply& reply)
{
    if (!reply.awarded) {
        if (reply.isUnanswered)
            claim.unanswered();
        Log(Format("Bonus type: {0}, sub-type: {1} was not awarded", int(claim.type), claim.subType));
        if (claim.showErrorMessage && !reply.isReported)
            reply.isUnanswered ? ShowFailure(reply, false) : CheckIfVideoBonusAndRemoveBanner(claim.type);
        return;
    }
    Log(Format("Bonus awarded: {0} {1}", reply.awarded->goodsList->CoinsValue(), int(claim.type)));
    reply.awarded->subType = claim.subType;
    UpdateBonusModel(claim.type, *reply.awarded);
}

void BonusController::ClaimIMSBonus(const IMSInteractionZone& zone, BonusClaimedDelegate claimed,
                                    int actionParamIndex)
{
    const auto& values = zone.action.values;
    const auto value = size_t(actionParamIndex) < values.size() ? values[size_t(actionParamIndex)] : nullptr;
    Send(CardGamesCommands::ClaimIMSBonus(value.get(), zone.metadata),
         [this, claimed, isVideo = zone.location == videoButtonLocation](const Reply& reply) {
             if (!reply.awarded && !reply.isReported)
                 ShowFailure(reply, isVideo);
             claimed(reply.awarded);
         });
}

void BonusController::ClaimBonusForMES(const std::string& bonusToken, BonusClaimedDelegate claimed)
{
    PopupManager::Instance()->ShowWaitingIndication(true, tokenWaitLimit);
    ClaimBonus({.type = BonusTypes::GeneralBonus, .token = bonusToken},
               {this, [claimed](std::shared_ptr<BonusAwarded> awarded) {
                    PopupManager::Instance()->ShowWaitingIndication(false, 0);
                    claimed(std::move(awarded));
                }});
}

void BonusController::ClaimPrize(const Query<CardGamesCommands::Claim>& prize, PopupManager::AddMode failure,
                                 BonusClaimedDelegate claimed)
{
    Send(prize, [this, failure, claimed](const Reply& reply) {
        if (!reply.awarded && !reply.isReported)
            ShowFailure(reply, false, failure);
        claimed(reply.awarded);
    });
}

void BonusController::CheckIfVideoBonusAndRemoveBanner(BonusTypes bonusType)
{
    ShowFailure({}, bonusType == BonusTypes::RewardedVideoBonus);
}

void BonusController::ShowFailure(const Reply& reply, bool isVideoLimit, PopupManager::AddMode mode)
{
    if (reply.isUnanswered)
        return PopupManager::Instance()->ShowMessagePopup("The server did not answer. Please try again.",
                                                          mode);
    PopupManager::Instance()->ShowMessagePopup(isVideoLimit ? "You have seen all videos for today."
                                                            : "This bonus can no longer be collected.",
                                               mode);
    if (isVideoLimit)
        RemoveVideoBonus.Raise();
}

}
