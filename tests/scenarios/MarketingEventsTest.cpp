/*
 * Plays marketing campaigns from the player's side: a login, a closed store, a started match or a
 * direct call raises an event, whose decisions open popups or banners by way of the zones they
 * name. Campaigns reach the local server by name through StartInLobby or as JSON through
 * AddCampaign, and must be there before the login that is meant to bring them. Faults injected
 * into the server delay, refuse or lose single answers. Results are compared on both sides, on the
 * screen and in the client's models as well as in Account() and the requests that the server has
 * recorded.
 */
#include "cardGames/lobby/Openers.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/store/PurchaseController.h"
#include "common/platform/consent/PrivacyConsent.h"
#include "engine/device/StandIn.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LoginRoad.h"
#include "rummy/startup/TableJoiner.h"
#include "support/ChangeReply.h"
#include "support/MatchScenario.h"

using namespace rummy;
using Marketing = Scenario;

namespace {

// Zone swap gives 4,000 coins (gds) for 30 gems (cGLt). A player who starts with 50 gems and
// 50,000 coins therefore ends with 20 gems and 54,000 coins, and can't pay a second time. The
// tests below depend on these numbers.
constexpr auto exchangeCampaign = R"({
    "events": {"1": [{"id": 2, "iZs": ["swap"]}]},
    "zones": {"swap": {"tId": "BBO", "lon": "LL1", "src": "Banners/inn-gift.bundle",
        "acn": {"id": 90, "vas": [{"vae": "swap"}]},
        "dCt": {"cot": [{"gds": 4000, "cGLt": [{"gTe": "G", "quy": 30}]}]}}}})";

// The login raises event 1, so a campaign with this text shows its popup without a click. The zone
// names no tId, and the tests find what it opens as IMSBundlePopup.
constexpr auto news = R"({
    "events": {"1": [{"id": 1, "iZs": ["news"]}]},
    "zones": {"news": {"src": "Offers/new-look.bundle", "acn": {"id": 0}}}})";

// Goes through the joiner that the game itself uses, so the check of the player's coins runs too.
// With 10 coins the call ends in an offer or in InsufficientFundsPopup instead of a match.
void JoinFirstTable()
{
    TableJoiner::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch("7"));
}

int CountRequests(server::LocalServer& server, std::string_view path)
{
    // Taking the record also empties it, requests to other paths included. A count therefore
    // covers the time since the last call, and two paths can't be counted over the same stretch
    // with two calls.
    return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
}

}

TEST_F(Marketing, TheLoginShowsAGiftThatIsClaimedAndNotShownAgain)
{
    StartInLobby({.campaigns = {"welcome-back"}});
    m_game.Wait("WelcomeBack/Nickname", "Good to see you!"); // a guest has no name
    m_game.Run(1);
    m_game.Screenshot("gift");
    EXPECT_EQ(CountRequests(m_server, "/tracking/impressions"), 1);
    m_game.Click("WelcomeBack/Button");
    m_game.Wait("GeneralBonusPopup");
    EXPECT_EQ(CountRequests(m_server, "/tracking/clicks"), 1);
    // The gift is 3,000 coins on top of the 50,000 at the start. Coins are read from the server
    // and gems from the client's model, so the claim has to be booked on both sides.
    EXPECT_EQ(Account().coins, 53'000);
    EXPECT_EQ(ModelManager::Instance()->user->GetGemBalance(), 60);

    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// The server carries out the claim but its answer is lost, and the repeated claim is told 802,
// which means here that it was done before. The client then knows no amount to add, so the OK of
// its message leads to a new login, which brings the balance of 53,000.
TEST_F(Marketing, AGiftWhoseAnswerWasLostMakesWayForTheLoginThatBringsIt)
{
    StartInLobby({.campaigns = {"welcome-back"}});
    const std::string claim = "/api/claimDynamicBonus";
    // The faults share a path and are used up in this order: the lost answer meets the first
    // claim, the 802 its repetition.
    m_server.Inject({.where = claim, .cutAfter = true});
    m_server.Inject({.where = claim, .reply = R"({"claimDynamicBonus": {"sts": "F", "eNr": 802}})"});
    m_game.Click("WelcomeBack/Button");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("Header/CoinBox/CoinsText", "53,000", 30);
    EXPECT_FALSE(m_game.IsVisible("WelcomeBack"));
}

// The gift is never clicked, yet the login after the kill pays it and tells of it in
// GeneralBonusPopup. The third login must bring neither the gift nor that popup again, or the
// 3,000 coins would be shown twice.
TEST_F(Marketing, AGiftWaitsOnceIfTheProgramEndsWhileItsPopupIsOpen)
{
    StartInLobby({.campaigns = {"welcome-back"}});
    m_game.Wait("WelcomeBack/Button");
    m_game.Run(1);
    m_game.Restart(app::Driver::Exit::Kill);
    m_game.Wait("GeneralBonusPopup");
    m_game.Screenshot("owed-gift");
    m_game.Key(Key::Back);
    m_game.WaitGone("GeneralBonusPopup");
    EXPECT_EQ(Account().coins, 53'000);
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Marketing, TwoLoginsInOneBreathBringTheirOfferOnce)
{
    m_server.AddCampaign("news", Json::Parse(news));
    StartInLobby();
    // The message stays open across both logins, so whatever they open has to wait behind it. A
    // second copy of the offer would show up in the two seconds after the first one is closed.
    PopupManager::Instance()->ShowMessagePopup("Wait", PopupManager::AddMode::ShowAndKeep);
    LoginRoad::Instance()->ContinueLogin();
    m_game.Run(5);
    m_game.Click("MessagePopup/OK");
    m_game.Wait("IMSBundlePopup*");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.WaitGone("IMSBundlePopup*");
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// A new player goes from the sign-in straight towards a match, without a stop in the lobby, so
// StartInLobby can't be used here. The login's popup has to hold up the search for an opponent,
// which begins once Back has closed the offer.
TEST_F(Marketing, ANewPlayerSeesWhatTheLoginOpensBeforeTheFirstMatch)
{
    m_server.AddCampaign("news", Json::Parse(news));
    m_game.Start({.isNew = true});
    m_game.Click("SignIn/Guest");
    m_game.Wait("IMSBundlePopup*");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("SearchingForPlayerPopup"));
    m_game.Key(Key::Back);
    m_game.Wait("SearchingForPlayerPopup");
}

// The game has signed in again by itself, which brings no offer.
TEST_F(Marketing, ALoginAfterOneThatFailedBringsItsOffer)
{
    StartInLobby();
    // Added after the first login, so that the news can come from none but the later ones.
    m_server.AddCampaign("news", Json::Parse(news));
    for (const bool isMaintained : {false, true}) {
        SCOPED_TRACE(isMaintained);
        m_server.SetMaintenance(isMaintained);
        // One refusal is enough: the click on "Try again" sends a second login, which finds no
        // fault any more. Under maintenance there is no click, and the game has to get in by
        // itself once the maintenance ends, hence the long wait of 40 seconds below.
        if (!isMaintained)
            m_server.Inject({.where = "/api/login", .reply = R"({"login":{"sts":"F","eNr":5002}})"});
        rummy::AccountRefresh::Instance()->SignInWhenIdle();
        if (isMaintained)
            m_game.Wait("MaintenancePopup");
        else
            m_game.Click("DisconnectPopup/[Try again]");
        m_server.SetMaintenance(false);
        m_game.Wait("IMSBundlePopup*", 40);
        m_game.Key(Key::Back);
        m_game.WaitGone("IMSBundlePopup*");
    }
}

// Closing the popup claims nothing, so the balance stays at 50,000 and nothing reopens during this
// run. The next login credits the gift and shows it as a bonus that needs no click, which gives
// 53,000.
TEST_F(Marketing, AGiftThatIsClosedComesWithTheNextLogin)
{
    StartInLobby({.campaigns = {"welcome-back"}});
    m_game.Wait("WelcomeBack/Button");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.WaitGone("WelcomeBack");
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    EXPECT_EQ(Account().coins, 50'000);
    m_game.Restart();
    m_game.Wait("GeneralBonusPopup");
    EXPECT_EQ(Account().coins, 53'000);
}

TEST_F(Marketing, AGiftWithoutRoomShowsNoEmptyBonus)
{
    StartInLobby({.level = 14, .features = {"miniGame"}});
    m_game.Wait("ClimbTicket/Button");
    const auto tickets = server::Json::Object({{"gTe", "T"}, {"quy", 1000}}); // more than one can hold
    // The grant is made behind the client's back and is met at the next login. As the tickets find
    // no room, nothing is left to tell of, and the login must not open a bonus popup with an empty
    // list.
    m_server.Grant(app::Driver::playerId, server::Json::Array().Add(tickets));
    m_game.Key(Key::Back);
    m_game.WaitGone("ClimbTicket");
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Marketing, TooFewCoinsBringTheOfferWhileThereIsOneAndThenTheUsualPopup)
{
    // Event 4 is raised when a join finds too few coins. With "uses" at 1 the offer can be taken
    // once. Its 20 coins raise the balance from 10 to 30, still too little for the table, so the
    // second join runs into the same event without an offer and falls back to
    // InsufficientFundsPopup.
    m_server.AddCampaign("rescue", Json::Parse(R"({"events": {"4": [{"id": 1, "iZs": ["rescue"]}]},
        "zones": {"rescue": {"tId": "BO", "src": "Offers/welcome-back.bundle", "uses": 1,
            "acn": {"id": 36, "vas": [{"vae": "rescue"}]}, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 20}]}]}}}})"));
    StartInLobby({.coins = 10});
    JoinFirstTable();
    m_game.Wait("[You have too few coins*]");
    m_game.Click("WelcomeBack/Button");
    m_game.Wait("GeneralBonusPopup");
    m_game.WaitGone("GeneralBonusPopup");
    JoinFirstTable();
    m_game.Wait("InsufficientFundsPopup");
}

TEST_F(Marketing, TooFewCoinsBringNoVideoWithoutConsentButTheUsualPopup)
{
    m_server.AddCampaign("video", Json::Parse(R"({"events": {"4": [{"id": 1, "iZs": ["video"]}]},
        "zones": {"video": {"tId": "BO", "src": "Offers/welcome-back.bundle", "acn": {"id": 26}}}})"));
    StartInLobby({.coins = 10});
    // Stored after the login and before the join, so that the offer meets the refusal at the
    // moment it would open. Action 26 plays an ad video, and without consent the player has to get
    // the usual answer instead.
    common::PrivacyConsent{.adsConsent = false}.Store();
    JoinFirstTable();
    m_game.Wait("InsufficientFundsPopup");
}

TEST_F(Marketing, WithoutItsContentWhatThePlayerHasAskedForIsStillAnswered)
{
    StartInLobby({.coins = 10, .campaigns = {"top-up", "raffle"}});
    m_game.IgnoreErrors(".bundle");
    // Nine failures per bundle outlast the repeated attempts to download it.
    for (const char* offer : {"top-up", "raffle"})
        m_server.Inject({.where = Format("/content/Offers/{0}.bundle", offer), .times = 9, .status = 503});
    JoinFirstTable();
    // The offer can't be shown, but the player has pressed a table and has to learn within five
    // seconds why no match starts.
    m_game.Wait("InsufficientFundsPopup", 5);
    PopupManager::Instance()->RemoveAllPopups();
    m_game.Run(1);

    const auto marketing = IMSController::Instance();
    // Runs the banner's action as a click would. Since the player has asked for this page, the
    // popup stays and says that it is missing, instead of closing without a word.
    marketing->ExecuteAction(marketing->FindIZoneById("raffle-banner"), 0);
    m_game.Wait("RafflePOPopup", "This page did not arrive*", 5);
    m_game.Screenshot("missing");
    m_game.Click("RafflePOPopup/[OK]");
    m_game.WaitGone("RafflePOPopup");
}

// The page takes ten seconds. Nothing is said for the first four, the notice comes before the
// sixth, and the text for a missing page must not appear, since the download has not failed.
// Leaving the notice closes the popup at once, and the page can be opened again afterwards.
TEST_F(Marketing, APageThatLoadsSlowlyIsNotCalledMissing)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_server.Inject({.where = "/content/Offers/raffle.bundle", .delay = std::chrono::seconds(10)});
    const auto open = [marketing = IMSController::Instance()] {
        marketing->ExecuteAction(marketing->FindIZoneById("raffle-banner"), 0);
    };
    open();
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("WaitingNotice"));
    m_game.Wait("WaitingNotice/Text", "Still loading…", 2);
    Save("slow", 2);
    EXPECT_FALSE(m_game.IsVisible("RafflePOPopup/[This page did not arrive*]"));
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("RafflePOPopup", 1);
    open();
    m_game.Click("Raffle/closeBtn", 10);
}

TEST_F(Marketing, ClosingTheStoreRaisesItsEvent)
{
    m_server.AddCampaign("after-store", Json::Parse(R"({"events": {"6": [{"id": 1, "iZs": ["sorry"]}]},
        "zones": {"sorry": {"tId": "BO", "src": "Offers/welcome-back.bundle"}}})"));
    StartInLobby();
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem1");
    // A refresh closes the store and opens it anew. That must not count as leaving it, or event 6
    // would put its offer over a store that the player is still using.
    PurchaseController::Instance()->OnStoreRefreshed.Raise();
    m_game.Run(3);
    EXPECT_TRUE(m_game.IsVisible("CashierItem1")) << "it has only opened anew";
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.Click("WelcomeBack/closeBtn");
    m_game.WaitGone("IMSBonusPopup");
}

TEST_F(Marketing, TheStartOfEachMatchOpensItsPopupAtTheTable)
{
    m_server.AddCampaign("luck", Json::Parse(R"({"events": {"13": [{"id": 1, "iZs": ["luck"]}]},
        "zones": {"luck": {"tId": "BO", "src": "Offers/welcome-back.bundle"}}})"));
    StartInLobby({.isTester = true});
    GinPlayer player(m_game);
    // The opponent moves first, so WaitForTurn below lets some of the match go by after the popup
    // was closed. A second popup for the same match would be seen by then.
    player.Join(7, {.firstMover = server::North});
    for (const char* match : {"first", "rematch"}) {
        SCOPED_TRACE(match);
        m_game.Click("WelcomeBack/closeBtn", 10);
        m_game.WaitGone("IMSBonusPopup");
        player.WaitForTurn();
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        // Ends the round without playing it, which is why the account is a tester's. The rematch
        // then starts a new match and has to raise event 13 again.
        GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 100);
        m_game.Click("Controls/Rematch", 60);
        m_game.WaitGone("Results", 30);
    }
}

TEST_F(Marketing, AnExchangeChargesGemsAndWithTooFewOpensTheGemStoreAtOnce)
{
    m_server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby({.level = 15, .gems = 50});
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("GoodsReceivedPopup");
    const auto player = ModelManager::Instance()->user;
    // 50 gems less 30 leave 20, and 50,000 coins plus 4,000 make 54,000. The client's model must
    // agree while the receipt is still open.
    EXPECT_EQ(Account().gems, 20);
    EXPECT_EQ(player->GetGemBalance(), 20);
    EXPECT_EQ(Account().coins, 54'000);
    EXPECT_EQ(player->GetCoins(), 54'000);
    m_game.Wait("Header/CoinBox", "54,000");
    EXPECT_TRUE(m_game.IsVisible("GoodsReceivedPopup")) << "the coins fly while the popup is open";

    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Run(2);
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("CashierItem3/GV_Placeholder", "×300");
    // There were two clicks but one request: with 20 gems against a price of 30 the client opens
    // the gem store without asking the server.
    EXPECT_EQ(CountRequests(m_server, "/api/imsExchange"), 1);
}

TEST_F(Marketing, AnExchangeThatWasDoneBeforeIsNoFailure)
{
    m_server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby({.level = 15, .gems = 50});
    // Error 802 says that this exchange was carried out earlier. The player has what was paid for,
    // so the message has to report success.
    m_server.Inject({.where = "/api/imsExchange", .reply = R"({"imsExchange": {"sts": "F", "eNr": 802}})"});
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("MessagePopup", "Your exchange has gone through.*");
}

TEST_F(Marketing, AnExchangeWhoseAnswerLeavesTheBalanceOutCostsItsPrice)
{
    m_server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby({.level = 15, .gems = 50});
    // Removes the new gem balance from the answer. The client then has to subtract the price from
    // its own figure, 50 - 30 = 20, or it would go on showing gems that are spent.
    m_server.Inject(
        {.where = "/api/imsExchange", .change = ChangeReply([](Json& reply) { reply.Remove("cGs"); })});
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(ModelManager::Instance()->user->GetGemBalance(), 20);
}

// The player leaves the wait and opens the store before the answer arrives after 15 seconds. The
// receipt then lies on top of the store, and its OK may close nothing but itself.
TEST_F(Marketing, ALateExchangeLeavesTheStoreOpen)
{
    m_server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby({.level = 15, .gems = 50});
    m_server.Inject({.where = "/api/imsExchange", .delay = std::chrono::seconds(15)});
    m_game.Click("InnGift/ActionButton");
    m_game.Click("WaitingNotice/Leave");
    m_game.Click("BuyCoins");
    m_game.Wait("IMSCashierPopup/Title");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("IMSCashierPopup"));
}

TEST_F(Marketing, AnExchangeOutlivesTheEventThatHasBroughtItsBanner)
{
    Json campaign = Json::Parse(exchangeCampaign);
    // Moves the decisions from event 1 to event 12, which BonusAward raises. The argument is built
    // before Set runs, so it still reads the old events. Raising an event uses it up, yet the
    // banner stays and a click on it must still find its zone and price.
    m_server.AddCampaign("swap", campaign.Set("events", Json::Object({{"12", campaign["events"]["1"]}})));
    StartInLobby({.level = 15, .gems = 50});
    IMSController::Instance()->TriggerEvent(IMSController::BonusAward, true);
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, 20);
}

TEST_F(Marketing, AFailedExchangeChangesNothingAndLeavesNoWait)
{
    m_server.AddCampaign("swap", Json::Parse(exchangeCampaign));
    StartInLobby();
    m_game.ExpectError("Failed to perform exchange");
    // Changes the server's balance without telling the client, which still believes that it can
    // pay and sends the request. The server's refusal must leave the coins alone and take the
    // waiting indicator away.
    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.gems = 5; });
    m_game.Click("InnGift/ActionButton");
    m_game.Run(2);
    EXPECT_FALSE(CardGamesPopupManager::Instance()->IsWaitingIndicationOn());
    EXPECT_EQ(Account().coins, 50'000);
    m_game.Click("MessagePopup/OK");

    m_game.ExpectError("no event names the zone swap");
    // Without this table the client can't tell which event the zone belongs to, and gives up
    // before it sends anything. The count below covers both clicks and finds the request of the
    // first one.
    IMSController::Instance()->eventsOfZones.clear();
    m_game.Click("InnGift/ActionButton");
    m_game.Wait("MessagePopup", "The exchange did not go through*", 1);
    EXPECT_EQ(CountRequests(m_server, "/api/imsExchange"), 1);
}

// Pulling fetches an event without opening it. The first call sends the request with its context.
// The second finds the event already there, so both callbacks report success while one request was
// sent and the data changed once.
TEST_F(Marketing, AnEventIsPulledOnceWithItsContextAndRaisedByTheCaller)
{
    m_server.AddCampaign("prize", Json::Parse(R"({"pulledEvents": {"29": [{"id": 7}]}})"));
    StartInLobby();
    const auto marketing = RummyIMSController::Instance();
    int changes = 0, answers = 0;
    marketing->IMSEventDataChanged.Add(marketing.Get(), [&] { ++changes; });
    const Callback<bool> count(marketing.Get(), [&](bool success) { answers += success; });
    // Drops the requests of the login, so that the pulls counted below are those of this test.
    m_server.TakeReceived();

    marketing->IMSPullEvents(
        IMSController::SetCompleted, count, false,
        {.albumID = 7, .albumSetOrderID = std::vector<int>(), .tableID = 7, .isLevelUp = true});
    m_game.Run(1);
    marketing->IMSPullEvents(IMSController::SetCompleted, count, false);
    m_game.Run(1);
    auto pulls = m_server.TakeReceived();
    std::erase_if(pulls, [](const auto& request) { return request.path != "/api/ims"; });
    ASSERT_EQ(pulls.size(), 1u);
    // The forms differ by field: the album's number is sent bare, the table and the flag as quoted
    // text, and an empty list as []. A field that was not set, such as qPId, is left out of the
    // body.
    for (const auto& [key, text] : std::map<std::string, std::string>{
             {"eId", "29"}, {"cAId", "7"}, {"aSIds", "[]"}, {"tId", "\"7\""}, {"iLp", "\"True\""}})
        EXPECT_EQ(pulls[0].body[key].Write(), text) << key;
    EXPECT_FALSE(pulls[0].body.Has("qPId"));
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(changes, 1);

    EXPECT_FALSE(m_game.IsVisible("IMSCashierPopup"));
    // Nothing has opened until here; the caller decides when to raise the event. Raising it uses
    // it up, so HasEvent is false afterwards.
    marketing->TriggerEvent(IMSController::SetCompleted, true);
    m_game.Wait("IMSCashierPopup");
    EXPECT_FALSE(marketing->HasEvent(IMSController::SetCompleted));
}

TEST_F(Marketing, EveryDecisionRunsEvenIfOneIsUnknownOrReplacesTheEvent)
{
    StartInLobby();
    const auto marketing = IMSController::Instance();
    // Between the two decisions that have handlers stand an unknown id and a known one whose zone
    // does not exist. Neither may stop the list, and as no popup opens in the end,
    // NoIMSPopupsShown has to follow.
    marketing->ParseIMSData(Json::Parse(R"({"evs": {"12": {"des": [
        {"id": 23}, {"id": 999}, {"id": 1, "iZs": ["unknown"]}, {"id": 31}]}}})"),
                            false);
    std::string steps;
    const Owner feature;
    Openers::decisions.Add(&feature, marketing::Decision::Piggy, [&](const IMSDecision&) {
        steps += "piggy ";
        // Replaces the event whose list is just being worked through. The run must finish with the
        // old list, or "album" would be missing from the steps.
        marketing->ParseIMSData(Json::Parse(R"({"evs": {"12": {"des": []}}})"), false);
    });
    Openers::decisions.Add(&feature, marketing::Decision::ShowCollectiblesPopup,
                           [&](const IMSDecision&) { steps += "album "; });
    marketing->NoIMSPopupsShown.Add(&feature, [&] { steps += "none"; });

    marketing->TriggerEvent(IMSController::BonusAward, true);
    EXPECT_EQ(steps, "piggy album none");
    EXPECT_TRUE(marketing->HasEvent(IMSController::BonusAward))
        << "the replacement is not the event that ran";
}

TEST_F(Marketing, AClickedOfferMakesRoomForTheFeatureThatItOpens)
{
    constexpr double untilAllRun = 478 * 3600; // the harvest event and the calendar's sale too
    // The clock is moved before the game starts, so that the login already finds every feature on
    // the list below running.
    m_game.Skip(untilAllRun);
    StartInLobby({.level = 21, .features = {"all"}, .campaigns = {"rate-us"}});
    m_game.Run(1); // until all features have their plans
    const auto popups = PopupManager::Instance();
    for (const marketing::Action action :
         {marketing::Action::OpenTopicalPopup, marketing::Action::PassShowPopup,
          marketing::Action::PassShowActivated, marketing::Action::MinigameShowPopup,
          marketing::Action::OpenMonopolyPopup, marketing::Action::OpenGiftCalendar,
          marketing::Action::OpenRateUs}) {
        popups->ShowMessagePopup("An offer", PopupManager::AddMode::ShowAndRemove);
        m_game.Wait("MessagePopup");
        // A zone made by hand, with one blank value, stands for a click on an offer. The action
        // has to remove the message that was open and put a popup of its own feature in its place.
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->action = {action, {std::make_shared<IMSActionValue>()}};
        IMSController::Instance()->ExecuteAction(zone, 0);
        m_game.WaitGone("MessagePopup");
        m_game.Run(1);
        EXPECT_TRUE(popups->IsPopupShown()) << "action " << int(action);
        popups->RemoveAllPopups();
        m_game.Run(2);
    }
}

// The same features are asked for in two ways. A click deserves an answer, so each action names
// the level that is missing. An event that the player did not cause stays silent, which the second
// half checks with decisions instead of actions.
TEST_F(Marketing, ALockedFeatureTellsItsLevelAfterAClickAndNeverOpensByItself)
{
    StartInLobby({.level = 4, .features = {"all"}});
    for (const marketing::Action action :
         {marketing::Action::ShowCollectiblesPopup, marketing::Action::MinigameShowPopup,
          marketing::Action::OpenTopicalPopup, marketing::Action::OpenPicker,
          marketing::Action::OpenMonopolyPopup, marketing::Action::OpenBingo}) {
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->action.id = action;
        IMSController::Instance()->ExecuteAction(zone, 0);
        m_game.Wait("MessagePopup", "This opens at level *");
        m_game.Click("MessagePopup/OK");
        m_game.WaitGone("MessagePopup");
    }
    Json decisions = Json::Array();
    for (const marketing::Decision decision :
         {marketing::Decision::ShowCollectiblesPopup, marketing::Decision::ShowDailyMissionPopup,
          marketing::Decision::ShowTopicalPopup})
        decisions.Add(Json::Object({{"id", int(decision)}}));
    const Json event = Json::Object({{"des", decisions}});
    IMSController::Instance()->ParseIMSData(Json::Object({{"evs", Json::Object({{"12", event}})}}), false);
    IMSController::Instance()->TriggerEvent(IMSController::BonusAward, true);
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Marketing, ALinkOpensOnlyWebAddresses)
{
    StartInLobby();
    for (const char* link : {"https%3A%2F%2Fexample.org%2Fnews", "file:///etc/passwd"}) {
        const auto zone = std::make_shared<IMSInteractionZone>();
        zone->action = {marketing::Action::OpenExternalUrl, {std::make_shared<IMSActionValue>()}};
        zone->action.values[0]->value = link;
        IMSController::Instance()->ExecuteAction(zone, 0);
    }
    EXPECT_EQ(m_game.OpenedAddresses(), std::vector<std::string>{"https://example.org/news"});
}
