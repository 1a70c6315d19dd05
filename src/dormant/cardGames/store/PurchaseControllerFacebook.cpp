/*
 * Buys a package in two steps: Facebook takes the payment, then the game server is asked to credit
 * it. MakePurchase starts the payment and goes on to Credit only if that succeeded. The event is
 * raised at the end of whichever path was taken: by the payment callback for a failed or cancelled
 * payment, otherwise by the answer to the server request.
 */
#include "dormant/cardGames/store/PurchaseControllerFacebook.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "common/comm/CommManager.h"
#include "common/platform/signIn/FacebookController.h"

namespace cardGames {

void PurchaseControllerFacebook::MakePurchase(const std::string& packageId, const std::string& cashierVersion)
{
    FacebookController::Instance()->PurchaseItem(
        packageId, cashierVersion, this, [this, packageId](const FacebookController::Purchase& purchase) {
            // A payment alone is not yet reported as a success. The payment id and the signed
            // request go to the server first, and its answer decides.
            if (purchase.success)
                return Credit(packageId, purchase.paymentId, purchase.signedRequest);
            OnPurchaseCompletedCallback.Raise({.package = {packageId},
                                               .failReason = purchase.canceled
                                                                 ? PurchaseFailReason::UserCancelled
                                                                 : PurchaseFailReason::Unknown,
                                               .latePayment = purchase.latePayment});
        });
}

void PurchaseControllerFacebook::Credit(const std::string& packageId, const std::string& paymentId,
                                        const std::string& signedRequest)
{
    const auto query = CardGamesCommands::Purchase(
        {.command = "purchase",
         .requestData = Json::Object({{"pId", packageId}, {"tId", paymentId}, {"rct", signedRequest}}),
         .signRequest = true});
    CommManager::Instance()->SendRequest(
        query.Then(this, [this, packageId](const Outcome<CardGamesCommands::Claim>& claim) {
            // Success here means that the server accepted the claim. If it did not, the purchase
            // is reported as failed although the payment went through.
            PurchaseResult result{.success = bool(claim), .package = {packageId}};
            if (claim) {
                result.newCoinsBalance = claim->newCoinsBalance;
                result.goods = claim->bonusAwarded.goodsList;
            } else {
                result.failReason = PurchaseFailReason::Unknown;
                // Hands on whether the error was already reported, so that listeners can tell.
                result.isReported = claim.isReported;
            }
            OnPurchaseCompletedCallback.Raise(result);
        }));
}

}
