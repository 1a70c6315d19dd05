/*
 * Sends claims for an event's prizes and turns the replies into credited goods. Both public
 * methods go through Claim() and differ in the request, the reply's key for the goods and the
 * function that applies the reply to the event.
 */
#include "dormant/rummy/topicals/older/TopicalsController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/topicals/TopicalCommands.h"
#include "common/base/Log.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "dormant/cardGames/comm/OtherCommands.h"
#include "dormant/cardGames/topicals/TopicalModelParser.h"

namespace rummy {

REGISTER_COMPONENT(TopicalsController)

void TopicalsController::ClaimTopicalReward(const Claimed& claimed)
{
    const auto topical = activeTopical;
    // This refusal sends no request, and the caller gets its nullopt before the method returns.
    if (!topical || topical->topicalPoints < topical->currentStageThreshold) {
        LogError("Cannot claim lootbox - not enough points");
        return claimed(std::nullopt);
    }
    const auto answered = [this, claimed](const std::optional<Prize>& prize) {
        // After a failure the same chest is still waiting, so the flag stays. It changes before
        // the caller is told, who may read it.
        if (prize)
            userSawCurrentChestInPopup = false;
        claimed(prize);
    };
    Claim(TopicalCommands::ClaimTopicalRewards(0).request, "sPs",
          TopicalModelParser::ParseTopicalProgressData, answered);
}

void TopicalsController::ClaimProgressBarReward(int id, const Claimed& claimed)
{
    Claim(OtherCommands::ClaimTopicalProgressBarRewards(id), "gLt",
          TopicalModelParser::ParseTopicalCheckpointOnly, claimed);
}

void TopicalsController::Claim(RequestSignature request, const char* goodsKey, Update update,
                               const Claimed& claimed)
{
    // The event is captured when the request is sent, so the reply updates that one even if
    // `activeTopical` has been replaced meanwhile.
    const auto answered = [=, this, topical = activeTopical](const Response& response) {
        std::optional<Prize> prize;
        if (response.Succeeded() && topical)
            engine::Guarded(&typeid(*this), "claimed prize", [&] {
                // The goods are parsed before the event changes, and the balance is credited last,
                // so a reply that fails on the way credits nothing. `prize` then stays empty and
                // leads to the failure branch.
                const auto goods = ModelParser::ParseGoodsList(response.reply[goodsKey]);
                update(response.reply, *topical);
                prize = Prize{goods, Balances::Credit(*goods, {.coins = response.reply["cBe"].Long(-1)})};
            });
        if (!prize) {
            LogError("Failed to claim prize");
            if (!response.isReported)
                PopupManager::Instance()->ShowMessagePopup(
                    "Whoops, Something went wrong.\n Please try again.", PopupManager::AddMode::ShowAndKeep);
        }
        claimed(prize);
    };
    request.onResponse = WhileAlive(this, answered);
    CommManagerJava::Instance()->SendRequest(request);
}

}
