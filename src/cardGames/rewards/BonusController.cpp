/*
 * Sends claims to the server, credits what they bring and reports failures. All of them end in
 * Send, which credits the award while the reply is read, so the callers receive one that is
 * already in the balances. ClaimBonusForMES builds on ClaimBonus, and that on ClaimQuietly, which
 * also updates the bonus model through Awarding. Marketing gifts and feature prizes go straight to
 * Send and leave the model alone.
 */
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
#include "foundation/Waiting.h"

namespace cardGames {

REGISTER_COMPONENT(BonusController)

namespace {

using BonusTypes = Bonus::BonusTypes;

constexpr std::string_view videoButtonLocation = "F5";
constexpr double tokenWaitLimit = 5;

// The runtime type of the bonus decides what is updated. If the model has no such bonus, all three
// casts give null and nothing happens.
void UpdateBonusModel(BonusTypes type, const BonusAwarded& awarded)
{
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    if (const auto timed = std::dynamic_pointer_cast<BonusInterval>(bonus)) {
        // The wait starts anew, so the player isn't entitled to this bonus for now.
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

void BonusController::Send(const Query<CardGamesCommands::Claim>& query,
                           std::function<void(const BonusOutcome&)> answered)
{
    // Runs as the reader of the query, which puts the credit before any callback that gets the
    // outcome. It captures just the original reader, and doesn't need the controller.
    const auto credit = [read = query.read](const Json& reply) {
        const CardGamesCommands::Claim claim = read(reply);
        const auto awarded = std::make_shared<BonusAwarded>(claim.bonusAwarded);
        awarded->credited = Balances::Credit(*awarded->goodsList, {.coins = claim.newCoinsBalance});
        return awarded;
    };
    // The claimer hears of the award first, and the listeners of BonusClaimed after that. A
    // failure doesn't raise the event.
    const auto completed = [this, answered](const BonusOutcome& outcome) {
        answered(outcome);
        if (outcome)
            BonusClaimed.Raise();
    };
    CardGamesCommManager::Instance()->SendRequest(
        Query<std::shared_ptr<BonusAwarded>>{query.request, credit}.Then(this, completed));
}

void BonusController::ClaimBonus(const Claim& claim, BonusClaimedDelegate claimed)
{
    // The type is copied, because the claim is a reference that may be gone when the answer comes.
    // A failure is shown before the delegate gets its null.
    const auto answered = [this, type = claim.type, claimed](const BonusOutcome& outcome) {
        if (!outcome)
            ShowFailure(outcome, type == BonusTypes::RewardedVideoBonus);
        claimed(outcome.value_or(nullptr));
    };
    ClaimQuietly(claim, {this, answered});
}

void BonusController::ClaimQuietly(const Claim& claim, BonusOutcomeDelegate claimed)
{
    // The first claim of this type only sets the flag, and each later one is logged. The type is
    // tested first, so other claims don't touch the flag, which is set even if the claim then
    // fails.
    if (claim.type == BonusTypes::RewardedSlotVideoBonus && std::exchange(m_isWatchedDailyRV, true))
        LoggerController::Instance()->SendLogDataToServer("DailyRVBonus", "DailyRVBonus");

    const auto answered = Awarding(claim, std::move(claimed));
    const auto query = CardGamesCommands::ClaimBonus({.type = int(claim.type),
                                                      .subType = claim.subType,
                                                      .numOfFriends = int(claim.senderIds.size()),
                                                      .referralToken = claim.referralToken,
                                                      .token = claim.token,
                                                      .leaderboardRank = claim.leaderboardRank,
                                                      .senderIds = claim.senderIds,
                                                      .isRedeem = claim.isRedeem,
                                                      .imsMetadata = claim.imsMetadata});
    Send(query, answered);
}

std::function<void(const BonusOutcome&)> BonusController::Awarding(const Claim& claim,
                                                                   BonusOutcomeDelegate claimed)
{
    // Claim and delegate are copied into the function, as it runs long after this call has
    // returned.
    return [claim, claimed = std::move(claimed)](const BonusOutcome& outcome) {
        if (outcome) {
            // The outcome holds a shared pointer, so the sub-type written here reaches the
            // delegate too.
            BonusAwarded& awarded = **outcome;
            Log(Format("Bonus {1} has paid {0} coins", awarded.goodsList->CoinsValue(), int(claim.type)));
            awarded.subType = claim.subType;
            UpdateBonusModel(claim.type, awarded);
        } else {
            Log(Format("Bonus type: {0}, sub-type: {1} was not awarded", int(claim.type), claim.subType));
        }
        claimed(outcome);
    };
}

void BonusController::ClaimIMSBonus(const IMSInteractionZone& zone, BonusClaimedDelegate claimed,
                                    int actionParamIndex)
{
    const auto& values = zone.action.values;
    // The cast also covers negative indexes: -1 becomes a huge number, fails the comparison and
    // gives null, just like an index past the end.
    const auto value = size_t(actionParamIndex) < values.size() ? values[size_t(actionParamIndex)] : nullptr;
    const auto answered = [this, claimed, isVideo = zone.location == videoButtonLocation,
                           isBanner = zone.isBanner](const BonusOutcome& outcome) {
        // True only if no answer came, the server can't have done the claim, and the player hasn't
        // been told yet. If it may have been done, promising the gift for the next visit could be
        // wrong.
        const bool isSurelyUnpaid = outcome.IsUnanswered() && !outcome.mayBeDone && !outcome.isReported;
        // For a banner these two cases fall through to the general failure message, since a banner
        // can offer its gift again.
        if ((isSurelyUnpaid || outcome.WasDoneBefore()) && !isBanner) // The popup can't claim it any more.
            PopupManager::Instance()->ShowMessagePopup(
                isSurelyUnpaid ? "The server did not answer.\nYour gift will wait for your next visit."
                               : "This gift is yours already.",
                PopupManager::AddMode::ShowAndRemove);
        else if (!outcome)
            ShowFailure(outcome, isVideo);
        claimed(outcome.value_or(nullptr));
    };
    const auto query = CardGamesCommands::ClaimIMSBonus(value.get(), zone.metadata);
    // An open popup shows the wait, and so does the table's clock.
    const auto waiting = PopupManager::Instance()->IsLobbyFree() ? Waiting::ForServer() : Waiting();
    // The lambda does nothing with `waiting` but keep it alive, so the wait lasts until the answer
    // has been handled.
    Send(query, [answered, waiting](const BonusOutcome& outcome) { answered(outcome); });
}

void BonusController::ClaimBonusForMES(const std::string& bonusToken, BonusClaimedDelegate claimed)
{
    // The wait begins when this lambda is built, before the claim is sent, and ends with the
    // lambda or at the limit.
    const auto answered = [claimed, waiting = Waiting::Begin(tokenWaitLimit)](auto awarded) {
        claimed(std::move(awarded));
    };
    ClaimBonus({.type = BonusTypes::GeneralBonus, .token = bonusToken}, {this, answered});
}

void BonusController::ClaimPrize(const Query<CardGamesCommands::Claim>& prize, PopupManager::AddMode failure,
                                 BonusClaimedDelegate claimed, int64_t end)
{
    Send(prize, [this, failure, claimed, end](const BonusOutcome& outcome) {
        // The time is checked when the failure arrives, not when the claim was sent. With an end
        // of 1000, a failure at 999 shows a message and one at 1000 doesn't. The delegate gets
        // null either way, and the default end never silences a failure.
        if (!outcome && Clock::UnixSeconds() < end)
            ShowFailure(outcome, false, failure);
        claimed(outcome.value_or(nullptr));
    });
}

void BonusController::ShowFailure(const BonusOutcome& outcome, bool isVideoLimit, PopupManager::AddMode mode)
{
    PopupManager::Instance()->ShowFailure(
        outcome, isVideoLimit ? "You have seen all videos for today." : "This bonus can't be collected now.",
        mode);
    // Only a refusal proves that the videos are used up. After a lost answer, or a failure that
    // was already reported, the offer stays.
    if (!isVideoLimit || !outcome.IsRefused() || outcome.isReported)
        return;
    if (const auto video = ModelManager::Instance()->FindBonus(BonusTypes::RewardedVideoBonus, 0))
        video->isEntitled = false; // until a login tells otherwise
    // Raised even if the model has no video bonus, so that listeners can remove their offers
    // anyway.
    RemoveVideoBonus.Raise();
}

}
