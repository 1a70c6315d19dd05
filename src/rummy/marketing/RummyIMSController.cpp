/*
 * Carries out what marketing zones ask for in rummy: it pulls events, pays exchanges, joins
 * offered tables and opens popups. An exchange must pass the local checks of its index, price and
 * event before a request goes out, and the caller hears of each result through its callbacks.
 * Joining a table connects at once from the lobby, but from a finished match it first declines the
 * rematch and loads the lobby. The one field of its own is the time until which further clicks on
 * tables are ignored.
 */
#include "rummy/marketing/RummyIMSController.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/base/SceneUtils.h"
#include "common/comm/CommManager.h"
#include "common/marketing/MarketingCommands.h"
#include "common/popups/PopupManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/data/Numbers.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/menu/RummyAppsPopup.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/TableJoiner.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSController)

namespace {

constexpr double secondsBetweenTableClicks = 2;

Json ToJson(const IMSPullContext& context)
{
    Json data = Json::Object();
    const auto put = [&](std::string_view key, const auto& value) {
        if (value)
            data.Set(key, *value);
    };
    // The ids of boosters and tables travel as text, so a table ID of 7 is sent as "7", while the
    // numbers given to put stay numbers.
    const auto putAsText = [&](std::string_view key, std::optional<int> value) {
        if (value)
            data.Set(key, std::to_string(*value));
    };
    put("mSRv", context.missingRevives);
    put("qPId", context.questPlanID);
    put("cAId", context.albumID);
    put("aSIds", context.albumSetOrderID);
    putAsText("bBId", context.bingoBoosterID);
    putAsText("tId", context.tableID);
    // This tests whether a value was given, not whether it is true: false is sent as "False", and
    // an unset value leaves the key out.
    if (context.isLevelUp)
        data.Set("iLp", *context.isLevelUp ? "True" : "False");
    put("mDa", context.imsMetadata);
    if (context.imsActionValue)
        data.Set("aVe", context.imsActionValue);
    return data;
}

}

// --- fetching events

void RummyIMSController::IMSPullEvents(marketing::Event eventID, Callback<bool> responseDelegate,
                                       bool forcePull, const IMSPullContext& context)
{
    if (!forcePull && HasEvent(eventID))
        return responseDelegate(true);
    // An empty reply means that the request failed. The purchaser is updated before the delegate
    // runs, so the delegate already works with the new state.
    const auto answered = [responseDelegate](const std::optional<Json>& reply) {
        if (reply)
            PurchaseController::Instance()->UpdatePurchaser();
        responseDelegate(reply.has_value());
    };
    CommManager::Instance()->SendRequest(
        MarketingCommands::IMSPullRequest(int(eventID), ToJson(context)).Then(this, answered));
}

// --- exchanges

std::vector<std::string> RummyIMSController::ValidateExchangeGoodsBalance(const Json& costGoods)
{
    std::vector<std::string> shortfalls;
    for (const Json& cost : costGoods) {
        if (const std::string type = cost["gTe"].Text(); type != "G") {
            LogError("An exchange can't be paid with goods of the kind " + type);
            // Goes to the front because ExecuteExchangeAction looks at the first entry alone. With
            // no gems, prices of the kinds "G", "X", "G" give "Error", "G", "G".
            shortfalls.insert(shortfalls.begin(), "Error");
        } else if (SignedInPlayer()->GetGemBalance() < cost["quy"].Long()) {
            shortfalls.push_back(type);
        }
    }
    return shortfalls;
}

void RummyIMSController::ExecuteExchangeAction(const ZonePointer& iZone, int actionParamIndex,
                                               ExchangeCallbacks callbacks)
{
    // Refusals found here reach the caller through onComplete, like an answer of the server, but
    // without onExchangeStart before them.
    const auto fail = [&](const std::string& reason) {
        LogError("ExecuteExchangeAction: " + reason);
        Outcome<MarketingCommands::Exchange> refused;
        refused.reason = serverError::noPlanConfigured;
        callbacks.onComplete(refused);
    };
    // A negative index turns into a huge unsigned number, so the comparisons below refuse it
    // together with those past the end.
    const auto index = size_t(actionParamIndex);
    if (index >= iZone->action.values.size() || index >= iZone->dynamicContent.content.size())
        return fail("could not find action or multi action");

    const Json& cost = iZone->dynamicContent.content[index]["cGLt"];
    const auto shortfalls = ValidateExchangeGoodsBalance(cost);
    if (!shortfalls.empty())
        return shortfalls.front() == "Error" ? fail("the price cannot be paid") : callbacks.onInsufficient();

    const marketing::Event event = GetEventByIZone(*iZone);
    if (event == marketing::Event())
        return fail("no event names the zone " + iZone->id);

    // From here on a request is sent, so whatever the caller starts now is ended by onComplete
    // when the answer comes.
    callbacks.onExchangeStart();
    // The price is worked out now and captured by value, so the answer does not depend on the
    // zone's content still being there.
    const auto answered = [done = callbacks.onComplete, price = ModelParser::ParseGoodsList(cost)->AllGems()](
                              const Outcome<MarketingCommands::Exchange>& exchange) {
        // The balance is filled in before done sees it: a player with 500 gems who pays 120 gets
        // an entry of 380.
        if (exchange && exchange->chargedGoods->gems.empty()) // It does not tell the new balance.
            exchange->chargedGoods->gems = {{.amount = SignedInPlayer()->GetGemBalance() - price}};
        // The caller is told of failures too. The event and the coin balance below are for
        // successful exchanges.
        done(exchange);
        if (!exchange)
            return;
        CardGamesCommands::Purchased.Raise(Json::Object({{"chs", exchange->challenges}}));
        Balances::Set({.coins = exchange->coinBalance});
    };
    CommManager::Instance()->SendRequest(
        MarketingCommands::IMSExchange(int(event), iZone->metadata, iZone->action.values[index].get())
            .Then(this, answered));
}

// --- tables and screens

void RummyIMSController::HandleOpenTable(const Json& node)
{
    // A click accepted at second 100 blocks others until second 102. The block is set after the
    // check for a running match, so a click refused there does not start it.
    if (Clock::RealNow() < m_tableClicksBlockedUntil)
        return;
    // Nothing but the player's own question takes them from a match that is paid for.
    if (IsGameSceneActive() && !GameController::Instance()->GameEnded())
        return Log("An offered table is not opened during a match");
    m_tableClicksBlockedUntil = Clock::RealNow() + secondsBetweenTableClicks;
    PopupManager::Instance()->RemoveAllFuturePopups();

    const auto match = RummyModelParser::ParseRummyMatch(node);
    RummyModelManager::Instance()->cachedSingleMatches[match->id] = match;
    if (!IsGameSceneActive())
        return TableJoiner::Instance()->ConnectToTable(match);
    const auto join = [match] {
        LobbyLife::BackFromMatch.Raise();
        TableJoiner::Instance()->ConnectToTable(match);
    };
    // The order matters: the rematch is declined, then the lobby loads, and the join runs as the
    // callback of that load. The match is captured as a shared pointer and so outlives this call.
    MatchEnding::Instance()->RematchDeclined(
        [join] { BaseAsyncSceneLoader::Instance()->LoadLobbyScene(join, false); });
}

void RummyIMSController::RunAction(const ZonePointer& iZone, int actionParamIndex)
{
    if (iZone->action.id == marketing::Action::OpenAppsPopup)
        PopupManager::Instance()->Show<RummyAppsPopup>(AddMode::ShowAndKeep);
    else
        CardGamesIMSController::RunAction(iZone, actionParamIndex);
}

void RummyIMSController::ShowDailyBonus(AddMode addMode)
{
    const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Daily, 0);
    if (!bonus || !bonus->isEntitled)
        return;
    // The scene is looked up when the callback runs, not when the popup opens, as the left panel
    // is updated outside the game scene only.
    const auto refresh = [] {
        if (!IsGameSceneActive())
            SceneUtils::GetStoredComponent<LobbyLeftPanelView>()->UpdateBonusView();
    };
    PopupManager::Instance()->Show<DailyBonusPopup>(addMode, {this, refresh});
}

void RummyIMSController::LobbyFBLogin()
{
    // Ignores its argument, so the popup is hidden whatever the login reports.
    const auto closeOffer = [](bool) { PopupManager::Instance()->HidePopup(); };
    LoginRoad::Instance()->FBLogin({this, closeOffer}, false);
}

void RummyIMSController::ShowProfile(AddMode addMode)
{
    PopupManager::Instance()->Show<RummyPlayerProfilePopup>(addMode, {}, true);
}

void RummyIMSController::ShowSocialPopup(AddMode addMode, SocialTab)
{
    // Opens on the invite tab, whichever tab the caller asks for.
    PopupManager::Instance()->Show<SocialPopup>(addMode, {}, SocialTab::Invite);
}

void RummyIMSController::SetLobbyIMSBanner(const ZonePointer&)
{
    LogWarning("SetLobbyIMSBanner not implemented in rummy");
}

void RummyIMSController::HandleBuyUserInventoryItem(const std::string&, const std::string&, int)
{
    LogWarning("HandleBuyUserInventoryItem not implemented in rummy");
}

}
