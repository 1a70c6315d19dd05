#include "cardGames/lobby/Openers.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/marketing/MESBase.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LobbyController.h"
#include "support/Scenario.h"

using namespace rummy;
using Marketing = Scenario;

namespace {

constexpr auto exchangeCampaign = R"({
    "events": {"1": [{"id": 2, "iZs": ["swap"]}]},
    "zones": {"swap": {"tId": "BBO", "lon": "LL1", "src": "Banners/inn-gift.bundle",
        "acn": {"id": 90, "vas": [{"vae": "swap"}]},
        "dCt": {"cot": [{"gds": 4000, "cGLt": [{"gTe": "G", "quy": 30}]}]}}}})";

void JoinFirstTable()
{
    LobbyController::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch("7"));
}

int CountRequests(server::LocalServer& server, std::string_view path)
{
    return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
}

}

TEST_F(Marketing, TheLoginShowsAGiftThatIsClaimedAndNotShownAgain)
{
    StartInLobby({.campaigns = {"welcome-back"}});
    game.Wait("WelcomeBack/Nickname", "Good to see you!"); // a guest has no name
    game.Run(1);
    game.Screenshot("gift");
    EXPECT_EQ(CountRequests(server, "/tracking/impressions"), 1);
    game.Click("WelcomeBack/Button");
    game.Wait("GeneralBonusPopup");
    EXPECT_EQ(CountRequests(server, "/tracking/clicks"), 1);
    EXPECT_EQ(Account().coins, 53'000);
    EXPECT_EQ(ModelManager::Instance()->m_user->GetGemBalance(), 60);

    game.Restart();
    WaitForLobby();
    game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Marketing, TooFewCoinsBringTheOfferWhileThereIsOneAndThenTheUsualPopup)
{
    server.AddCampaign("rescue", Json::Parse(R"({"events": {"4": [{"id": 1, "iZs": ["rescue"]}]},
        "zones": {"rescue": {"tId": "BO", "src": "Offers/welcome-back.bundle", "uses": 1,
            "acn": {"id": 36, "vas": [{"vae": "rescue"}]}, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 20}]}]}}}})"));
    StartInLobby({.coins = 10});
    JoinFirstTable();
    game.Wait("[You have too few coins*]");
    game.Click("WelcomeBack/Button");
    game.Wait("GeneralBonusPopup");
    game.WaitGone("GeneralBonusPopup");
    JoinFirstTable();
    game.Wait("InsufficientFundsPopup");
}

TEST_F(Marketing, ClosingTheStoreRaisesItsEvent)
{
    server.AddCampaign("after-store", Json::Parse(R"({"events": {"6": [{"id": 1, "iZs": ["sorry"]}]},
        "zones": {"sorry": {"tId": "BO", "src": "Offers/welcome-back.bundle"}}})"));
    StartInLobby();
    game.Click("BuyCoins");
    game.Click("IMSCashierPopup/CloseButton");
    game.Click("WelcomeBack/closeBtn");
    game.WaitGone("IMSBonusPopup");
}

TEST_F(Marketing, AnExchangeChargesGemsAndWithTooFewOpensTheGemStoreAtOnce)
{
    server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby({.level = 15, .gems = 50});
    game.Click("InnGift/ActionButton");
    game.Wait("GoodsReceivedPopup");
    const auto player = ModelManager::Instance()->m_user;
    EXPECT_EQ(Account().gems, 20);
    EXPECT_EQ(player->GetGemBalance(), 20);
    EXPECT_EQ(Account().coins, 54'000);
    EXPECT_EQ(player->GetCoins(), 54'000);
    game.Wait("Header/CoinBox", "54,000");
    EXPECT_TRUE(game.IsVisible("GoodsReceivedPopup")) << "the coins fly while the popup is open";

    PopupManager::Instance()->RemoveAllPopups();
    game.Run(2);
    game.Click("InnGift/ActionButton");
    game.Wait("CashierItem3/GV_Placeholder", "×300");
    EXPECT_EQ(CountRequests(server, "/api/imsExchange"), 1);
}

TEST_F(Marketing, AFailedExchangeChangesNothingAndLeavesNoWait)
{
    server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby();
    game.ExpectError("Failed to perform exchange");
    server.Change(app::Driver::PlayerId, [](server::Player& player) { player.gems = 5; });
    game.Click("InnGift/ActionButton");
    game.Run(2);
    EXPECT_FALSE(CardGamesPopupManager::Instance()->IsWaitingIndicationOn());
    EXPECT_EQ(Account().coins, 50'000);
    EXPECT_EQ(ModelManager::Instance()->m_user->GetGemBalance(), 50);

    game.ExpectError("no event names the zone swap");
    IMSController::Instance()->ClearEvent(IMSController::EVENT_LOGIN);
    game.Click("InnGift/ActionButton");
    game.Run(1);
    EXPECT_EQ(CountRequests(server, "/api/imsExchange"), 1);
}

TEST_F(Marketing, AnEventIsPulledOnceWithItsContextAndRaisedByTheCaller)
{
    server.AddCampaign("prize", Json::Parse(R"({"pulledEvents": {"29": [{"id": 7}]}})"));
    StartInLobby();
    const auto marketing = RummyIMSController::Instance();
    int changes = 0, answers = 0;
    marketing->IMSEventDataChanged.Add(marketing.Get(), [&] { ++changes; });
    const Callback<bool> count(marketing.Get(), [&](bool success) { answers += success; });
    server.TakeReceived();

    marketing->IMSPullEvents(
        IMSController::EVENT_SET_COMPLETED, count, false,
        {.albumID = 7, .albumSetOrderID = std::vector<int>(), .tableID = 7, .isLevelUp = true});
    game.Run(1);
    marketing->IMSPullEvents(IMSController::EVENT_SET_COMPLETED, count, false);
    game.Run(1);
    auto pulls = server.TakeReceived();
    std::erase_if(pulls, [](const auto& request) { return request.path != "/api/ims"; });
    ASSERT_EQ(pulls.size(), 1u);
    for (const auto& [key, text] : std::map<std::string, std::string>{
             {"eId", "29"}, {"cAId", "7"}, {"aSIds", "[]"}, {"tId", "\"7\""}, {"iLp", "\"True\""}})
        EXPECT_EQ(pulls[0].body[key].Write(), text) << key;
    EXPECT_FALSE(pulls[0].body.Has("qPId"));
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(changes, 1);

    EXPECT_FALSE(game.IsVisible("IMSCashierPopup"));
    marketing->TriggerEvent(IMSController::EVENT_SET_COMPLETED, true);
    game.Wait("IMSCashierPopup");
    EXPECT_FALSE(marketing->HasEvent(IMSController::EVENT_SET_COMPLETED));
}

TEST_F(Marketing, EveryDecisionRunsEvenIfOneIsUnknownOrReplacesTheEvent)
{
    StartInLobby();
    const auto marketing = IMSController::Instance();
    marketing->ParseIMSData(Json::Parse(R"({"evs": {"12": {"des": [
        {"id": 23}, {"id": 999}, {"id": 1, "iZs": ["unknown"]}, {"id": 31}]}}})"),
                            false);
    std::string steps;
    const Owner feature;
    Openers::Decisions.Add(&feature, MESBase::DECISION_PIGGY, [&](const IMSDecision&) {
        steps += "piggy ";
        marketing->ParseIMSData(Json::Parse(R"({"evs": {"12": {"des": []}}})"), false);
    });
    Openers::Decisions.Add(&feature, MESBase::DECISION_SHOW_COLLECTIBLES_POPUP,
                           [&](const IMSDecision&) { steps += "album "; });
    marketing->NoIMSPopupsShown.Add(&feature, [&] { steps += "none"; });

    marketing->TriggerEvent(IMSController::EVENT_BONUS_AWARD, true);
    EXPECT_EQ(steps, "piggy album none");
    EXPECT_TRUE(marketing->HasEvent(IMSController::EVENT_BONUS_AWARD))
        << "the replacement is not the event that ran";
}

TEST_F(Marketing, AClickedOfferMakesRoomForTheFeatureThatItOpens)
{
    constexpr double untilAllRun = 478 * 3600; // the harvest event and the calendar's sale too
    game.Skip(untilAllRun);
    StartInLobby({.level = 21, .features = {"all"}, .campaigns = {"rate-us"}});
    const auto popups = PopupManager::Instance();
    for (const marketing::Action action :
         {MESBase::ACTION_OPEN_TOPICAL_POPUP, MESBase::ACTION_PASS_SHOW_POPUP,
          MESBase::ACTION_PASS_SHOW_ACTIVATED, MESBase::ACTION_MINIGAME_SHOW_POPUP,
          MESBase::ACTION_OPEN_MONOPOLY_POPUP, MESBase::ACTION_OPEN_GIFTCALENDAR,
          MESBase::ACTION_OPEN_RATEUS}) {
        popups->ShowMessagePopup("An offer", PopupManager::AddMode::ShowAndRemove);
        game.Wait("MessagePopup");
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->action = {action, {std::make_shared<IMSActionValue>()}};
        IMSController::Instance()->ExecuteAction(zone, 0);
        game.WaitGone("MessagePopup");
        game.Run(1);
        EXPECT_TRUE(popups->IsPopupShown()) << "action " << int(action);
        popups->RemoveAllPopups();
        game.Run(2);
    }
}

TEST_F(Marketing, ALinkOpensOnlyWebAddresses)
{
    StartInLobby();
    for (const char* link : {"https%3A%2F%2Fexample.org%2Fnews", "file:///etc/passwd"}) {
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->action = {MESBase::ACTION_OPEN_EXTERNAL_URL, {std::make_shared<IMSActionValue>()}};
        zone->action.values[0]->value = link;
        IMSController::Instance()->ExecuteAction(zone, 0);
    }
    EXPECT_EQ(game.OpenedAddresses(), std::vector<std::string>{"https://example.org/news"});
}
