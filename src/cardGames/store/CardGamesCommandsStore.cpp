/*
 * Builds queries for the store, pairing a request with the function that reads its reply.
 * WithOffers wraps such a function, so that a new store and offers in the same reply are taken
 * over as well. Purchase goes through it; BuyItem stands apart and reads just two fields.
 */
#include "cardGames/comm/CardGamesCommands.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/OrLeaveOut.h"

// The parts of CardGamesCommands that concern the store.
namespace cardGames {

using Claim = CardGamesCommands::Claim;

// The reply to a claim may carry a new store.
Query<Claim> CardGamesCommands::WithOffers(Request request, Claim (*read)(const Json& reply))
{
    return {std::move(request), [read](const Json& reply) {
                Claim claim = read(reply);
                OrLeaveOut("store", [&] {
                    ModelManager::Instance()->SetCashier(ModelParser::ParseCashier(reply["ims"]["bPe"]));
                });
                TakeOffers(reply);
                // Comes after SetCashier, so that the purchaser is updated with the store from
                // this reply.
                if (const auto purchases = PurchaseController::Instance())
                    purchases->UpdatePurchaser(ModelManager::Instance()->cashier);
                return claim;
            }};
}

Query<Claim> CardGamesCommands::Purchase(Request request)
{
    return WithOffers(std::move(request), [](const Json& reply) {
        OrLeaveOut("mission update", [&] {
            if (!reply["chs"].IsEmpty())
                CardGamesCommManager::UpdateMissions(reply["chs"]);
        });
        return ReadGoods(reply);
    });
}

Query<CardGamesCommands::BoughtItem> CardGamesCommands::BuyItem(const Text& itemData, const Text& imsMetadata)
{
    return {Signed("buyItem", {{"iDa", itemData}, {"mDa", imsMetadata}}), [](const Json& reply) {
                // A reply without cBe gives -1, which can't be mistaken for a value of 0.
                return BoughtItem{reply["iId"].Text(), reply["cBe"].Long(-1)};
            }};
}

}
