#include "cardGames/rewards/BonusController.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CoinFlight.h"
#include "cardGames/store/CardGamesVoucherController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSInteractionZone.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/services/LoggerController.h"

namespace cardGames {

REGISTER_COMPONENT(BonusController)

struct BonusController::Reply {
    std::shared_ptr<BonusAwarded> awarded{}; // null after a failure
    int64_t newBalance = -1;
    bool isReported = false; // a popup about a lost session or maintenance is open, and must stay
};

namespace {

using BonusTypes = Bonus::BonusTypes;

constexpr std::string_view videoButtonLocation = "F5";
constexpr double tokenWaitLimit = 5;

void UpdateBonusModel(BonusTypes type, const BonusAwarded& awarded)
{
    const auto bonus = ModelManager::Instance()->FindBonus(type, 0);
    if (const auto timed = std::dynamic_pointer_cast<BonusInterval>(bonus)) {
        timed->SetInterval(awarded.interval);
        bonus->isEntitled = false;
    }
    if (const auto daily = std::dynamic_pointer_cast<DailyBonus>(bonus))
        daily->nextStep = awarded.nextStep;
    if (const auto invite = std::dynamic_pointer_cast<InviteBonus>(bonus))
        TrackingManager::Instance()->AppsFlyerTrackIncrementalEvent(
            "FriendsJoined", int(invite->m_inviters.size()), {3, 5, 10}, true);
}

}

void BonusController::OnFirstFrame()
{
    PopupManager::Instance()->OnLastPopupClosed.Add(this, [this] { SettleCoinBox(); });
    OverlaysManager::Instance()->OnOverlayShown.Add(this, [this](bool isShown) {
        if (!isShown)
            SettleCoinBox();
    });
}

// --- claims

template <class Query>
void BonusController::Send(const Query& query, std::function<void(const Reply&)> answered)
{
    const auto reply = std::make_shared<Reply>();
    RequestSignature request = query.Then(this, [this, reply, answered](const auto& claim) {
        if (claim) {
            reply->awarded = std::make_shared<BonusAwarded>(claim->bonusAwarded);
            reply->newBalance = claim->newCoinsBalance;
        }
        answered(*reply);
        if (claim) {
            BonusClaimed.Raise();
            SettleCoinBox();
        }
    });
    request.OnResponse = [reply, respond = request.OnResponse](const Response& response) {
        reply->isReported = response.isReported;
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
        Log(Format("Bonus type: {0}, sub-type: {1} was not awarded", int(claim.type), claim.subType));
        if (claim.showErrorMessage && !reply.isReported)
            CheckIfVideoBonusAndRemoveBanner(claim.type);
        return;
    }
    Log(Format("Bonus awarded: {0} {1}", reply.awarded->goodsList->CoinsValue(), int(claim.type)));
    Credit(reply);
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
             if (reply.awarded)
                 Credit(reply);
             else if (!reply.isReported)
                 ShowFailure(isVideo);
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

void BonusController::CheckIfVideoBonusAndRemoveBanner(BonusTypes bonusType)
{
    ShowFailure(bonusType == BonusTypes::RewardedVideoBonus);
}

void BonusController::ShowFailure(bool isVideoLimit)
{
    PopupManager::Instance()->ShowMessagePopup(isVideoLimit ? "You reached the daily video limit."
                                                            : "This bonus can no longer be collected.",
                                               PopupManager::AddMode::ShowAndRemove);
    if (isVideoLimit)
        RemoveVideoBonus.Raise();
}

// --- goods

void BonusController::Credit(const Reply& reply)
{
    if (reply.newBalance >= 0)
        ModelManager::Instance()->m_user->SetCoins(reply.newBalance);
    AddGoods(*reply.awarded->goodsList, false);
}

void BonusController::AddGoods(const IMSGoodsList& goodsList, bool showDeckAwardPopupImmediatly)
{
    ModelManager& models = *ModelManager::Instance();
    for (const int item : goodsList.m_inventoryItems)
        models.m_inventory.AddItem(std::to_string(item));
    MAvatarController::Instance()->NewInventoryItemsArrived(goodsList.m_inventoryItems);

    if (const auto vouchers = CardGamesVoucherController::Instance())
        vouchers->NewVouchersReceived(goodsList.m_vouchers, false);
    if (!goodsList.m_decks.empty())
        DeckController::Instance()->NewDeckAwarded(std::make_shared<CardDeckModel>(goodsList.m_decks.front()),
                                                   showDeckAwardPopupImmediatly);
    for (const MiniGameGem& gems : goodsList.m_gems) {
        Log("Updating Gems - Setting Gems from AddGoods");
        models.m_user->SetGemsBalance(models.m_user->GetGemBalance() + gems.Amount);
    }
    ReceivedGoods::Added.Raise(goodsList);
}

void BonusController::AddGoodsAndShowDefaultCoinsFlightIfNeeded(const IMSGoodsList& goodsList,
                                                                const Ref<SceneObject>& flightSource,
                                                                Callback<> trailCompleted)
{
    if (flightSource && goodsList.TotalCoinsValue() != 0)
        return CoinFlight::Standard.Fly(flightSource, goodsList.TotalCoinsValue(), std::move(trailCompleted));

    const auto& coinBox = CardGamesPopupManager::Instance()->Lobby_coins_balance();
    if (!flightSource && !goodsList.m_additionalCoins.empty() && coinBox) {
        Log(Format("Balance was updated with Additional Coins : {0}",
                   ModelManager::Instance()->m_user->GetCoins()));
        coinBox->SetModelBalance(BalanceCoinTextbox::BalanceType::Coins);
    }
    trailCompleted();
}

// A popup may be closed before its coins have flown. The box catches up once nothing is left on the screen
// that could still send them.
Routine BonusController::SettleCoinBox()
{
    co_await Frames(2);
    const auto popups = CardGamesPopupManager::Instance();
    const auto& coinBox = popups->Lobby_coins_balance();
    const auto& player = ModelManager::Instance()->m_user;
    if (coinBox && player && coinBox->Amount() != player->GetCoins() && !popups->IsPopupShown() &&
        !OverlaysManager::Instance()->IsOverlayShown())
        coinBox->UpdateCoinsWithoutComet();
}

}
