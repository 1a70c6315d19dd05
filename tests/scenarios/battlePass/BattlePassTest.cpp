// The season's road: its prizes, its pass and its end.
#include "support/ChangeReply.h"
#include "support/LeaveOut.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "cardGames/store/CashierController.h"
#include "common/popups/PopupManager.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Screen.h"
#include "foundation/BalanceHold.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "server/World.h"

#include <regex>

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

// In seconds, as ComeBack and Skip count.
constexpr double hour = 3600;
// 672 hours are 28 days.
constexpr double season = 672 * hour; // with the pause after it

// Brings a player into the lobby while a season runs. The tests change the account on the server,
// behind the client's back, so the client has to load again, by Initialize or a new sign-in,
// before it can show the change.
class BattlePass : public MatchScenario {
protected:
    using Offer = rummy::RummyBattlePassController::Offer;
    using AddMode = rummy::RummyBattlePassController::AddMode;

    void Start(int crowns = 0, app::Setup setup = {.level = 17, .features = {"battlePass"}})
    {
        // Set before the start, so that the policy already acts on the answers to the first
        // sign-in.
        m_server.SetFaultPolicy(LeaveOutDefaults);
        setup.isTester = true;
        StartInLobby(setup);
        // The clock may stand in the pause between two seasons. Each turn moves it six hours on
        // and signs in again, until a plan is active. Only then is there a road for which crowns
        // can be set.
        while (!Controller().IsActive())
            ComeBack(6 * hour);
        SetCrowns(crowns);
    }
    static rummy::RummyBattlePassController& Controller()
    {
        return *rummy::RummyBattlePassController::Instance();
    }
    // Zero seconds make a plain new sign-in. The two seconds afterwards let the answers arrive
    // that the lobby doesn't wait for.
    void ComeBack(double seconds)
    {
        ComeBackAfter(seconds);
        m_game.Run(2);
    }
    // Needs a free lobby and an opening that succeeds. Tests in which the road stays closed click
    // the button themselves, since the wait for the view would fail here.
    void Open()
    {
        m_game.Click("LeftPanel/BattlePassButton");
        m_game.Wait("BattlePassPopupView");
        m_game.Run(1);
    }
    void CloseSeasonsChest()
    {
        m_game.Wait("PassEndedPopup");
        // One click opens the chest and a later one closes it, so the number of clicks isn't
        // fixed. The loop stops as soon as the popup is gone, and WaitGone fails if four clicks
        // were too few.
        for (int clicks = 0; clicks < 4 && m_game.IsVisible("PassEndedPopup"); ++clicks) {
            m_game.Click("PassEndedPopup");
            m_game.Run(3);
        }
        m_game.WaitGone("PassEndedPopup");
    }
    // Changes only the crowns; collected steps and a bought pass stay as they are.
    void SetCrowns(int crowns)
    {
        m_server.Change(app::Driver::playerId,
                        [=](server::Player& account) { account.records["pass"].Set("crowns", crowns); });
        // Without this the client would go on with the crowns of its last answer.
        Controller().Initialize();
        m_game.Run(1);
    }
    // What the server has noted, whereas Controller().Model() is what the client believes. Tests
    // compare the two sides to find prizes that were paid twice or not at all.
    Json Record() { return Account().records["pass"]; }
    // A server may unlock a bought pass later.
    static std::string WithoutPass(const std::string& progress)
    {
        // Works on the raw text and replaces every match, so no plan in the answer counts as
        // unlocked. The server's own record keeps the pass, and the next unchanged answer shows
        // it.
        return std::regex_replace(progress, std::regex(R"("iEe":\s*true)"), R"("iEe":false)");
    }

    // The server credits the next purchase, and says only that it has done so before.
    void LoseAnswerToPurchase()
    {
        // The order matters: the first request is carried out and loses its answer, and the
        // repeated one gets the refusal. The client therefore never sees an answer that lists the
        // goods.
        m_server.Inject({.where = "/api/purchase", .cutAfter = true});
        m_server.Inject({.where = "/api/purchase", .reply = R"({"purchase": {"sts": "F", "eNr": 802}})"});
    }

    // Pays in the store's dialog. The payment is confirmed while the player looks for an opponent. Returns
    // after the match.
    void PayDuringSearch()
    {
        bool isSearching = false;
        // The fault reads isSearching by reference, so the payment has to be answered before this
        // function returns.
        m_server.Inject({.where = "/api/purchase", .travel = 100ms, .isHeld = [&] { return !isSearching; }});
        m_game.Click("TestStoreDialog/Buy");
        m_game.Click("WaitingNotice/Leave");
        m_game.Click("MessagePopup/OK"); // The purchase is on its way.
        WaitForLobby();
        // Goes straight to the table's search, without the clicks in the lobby, so that the
        // payment is still held when the search begins.
        rummy::TableJoiner::Instance()->ConnectToTable(
            rummy::RummyModelManager::Instance()->GetSingleRummyMatch("110"));
        m_game.Wait("SearchingForPlayerPopup");
        // Lets the held payment go, now that the search is certain to be on the screen.
        isSearching = true;
        m_game.Wait("Table/Header");
        m_player.WaitForTurn();
        // The payment has been confirmed by now, but its message has to wait until the match is
        // over. A popup here would cover the player's turn.
        EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
        EndMatch();
        BackToLobby();
    }

    // Some servers pay what an ended season has left with the answer that brings the next one.
    void PayLeftovers(const Json& prizes, std::chrono::seconds travel = {})
    {
        constexpr int64_t vault = 431'000;
        // The account really gets what the answer will announce. Otherwise the client would count
        // goods that the server doesn't have, and the balances would differ.
        m_server.Grant(app::Driver::playerId, server::Wallet::Sum(server::Wallet::Coins(vault), prizes));
        const auto tell = ChangeReply([=](Json& plan) {
            // The running season's pictures serve for the ended one too, so the chest finds images
            // that exist.
            const Json images = plan["iAs"];
            plan.Set("aVCs", vault).Set("uPPPs", prizes).Set("pPIAs", images);
        });
        m_server.Inject({.where = "/services/battlepass/getActivePlan", .travel = travel, .change = tell});
        // Only sends the request. Callers have to run the game before they look for the chest, all
        // the more if the answer has a travel time.
        Controller().Initialize();
    }
    static inline const Json someGems = Json::Parse(R"([{"gTe": "G", "quy": 9}])");
};

TEST_F(BattlePass, PrizesAreCollectedOnceAndThePassIsOfferedAfterwards)
{
    Start(293);
    // Steps 1 to 21 count as collected, so 22 and 23 are the last prizes within reach of 293
    // crowns. Once both are claimed the list has 23 entries.
    Json before22 = Json::Array();
    for (int step = 1; step < 22; ++step)
        before22.Add(step);
    ChangeRecord("pass", [&](Json& record) { record.Set("free", before22); });
    ComeBack(0); // The sign-in brings the offers.
    Save("lobby");
    Open();
    m_game.Run(3);
    Save("ladder");
    const int64_t before = Account().coins;
    m_server.SetDistances({}); // A second click is ignored while the first claim is on its way.
    m_game.Click("Step23/Free/Collect");
    m_game.Click("Step22/Free/Collect"); // while the first prize flies
    m_game.Run(0.5);
    Save("collected");
    EXPECT_EQ(Record()["free"].Count(), 23U);
    // The offer comes only now, because no reached prize is left on the free side.
    m_game.Wait("BattlePassRewardsPopup");
    ExpectBalancesOfServer();
    Save("rewards-offer");
    m_game.Click("BattlePassRewardsPopup/CloseButton");
    m_game.Wait("BattlePassPopupView");
    m_game.Run(2);
    EXPECT_GT(Account().coins + Account().gems, before);
    Save("again");
    m_game.Click("Vault/Hint");
    m_game.Wait("BattlePassCompletedPopup");
    Save("completed-offer");
    m_game.Click("BattlePassCompletedPopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("Unlocked/Banner");
    // Ends in the middle of the celebration, so that the locks can be seen still closed while the
    // banner is up.
    m_game.Run(1.2);
    m_game.Screenshot("celebration");
    const char* locks[] = {"Heads/Paid/Lock", "Step23/Paid/Lock"};
    for (const char* lock : locks)
        EXPECT_TRUE(m_game.IsVisible(lock)) << lock << " opens only after the celebration";
    m_game.WaitGone("Unlocked/Banner");
    Save("unlocked");
    for (const char* lock : locks)
        EXPECT_FALSE(m_game.IsVisible(lock)) << lock;
    // The prize can be claimed right after the purchase, without opening the road again.
    m_game.Click("Step23/Paid/Collect");
    m_game.Run(3);
    Save("owner");
}

TEST_F(BattlePass, TheDroverRestsAlsoIfAPrizeIsCollectedWhileHeWalks)
{
    Start(293);
    Open();
    // Together with the second in Open this catches the drover on his way, before he would come to
    // rest by himself.
    m_game.Run(1.8);
    const auto drover = m_game.Find("Road/Drove")->GetBelow<engine::motion::Animator>();
    EXPECT_EQ(drover->CurrentState(), "walk");
    // The refresh comes in mid-walk. The same animator has to reach its rest afterwards, though
    // the view has been filled anew meanwhile.
    Controller().Model()->OnRefreshModel.Raise(); // as after the claim
    m_game.Run(3);
    EXPECT_EQ(drover->CurrentState(), "rest");
}

TEST_F(BattlePass, PicturesThatWereMissingComeWithTheNextPlan)
{
    m_game.IgnoreErrors("Error loading remote image");
    // Which look the season will have isn't known here, so the pictures of all looks fail. The
    // high count covers repeated attempts as well.
    for (const Json& look : server::ReadData("battlePass.json")["looks"])
        for (const Json& picture : look["images"])
            m_server.Inject({.where = "/content/" + picture.Text(), .times = 100, .status = 503});
    Start();
    EXPECT_FALSE(Controller().Model()->popupBackground);
    // From here on the pictures can be loaded, but the model has none until a new plan makes it
    // ask for them.
    m_server.ClearFaults();
    Controller().Initialize(); // as after each match
    m_game.Run(2);
    EXPECT_TRUE(Controller().Model()->popupBackground);
    EXPECT_TRUE(Controller().Model()->popupLogo);
}

// Three cases: the progress is slow, the player leaves the wait, and the plan itself hasn't
// arrived yet. In each the click has to be answered at once, and the road may open only if the
// player still waits for it.
TEST_F(BattlePass, AClickThatLeadsToTheRoadIsAnsweredBeforeTheServer)
{
    // Opens a message to stand for the offer that was clicked. The road is asked for in the mode
    // that removes it.
    const auto click = [this] {
        common::PopupManager::Instance()->ShowMessagePopup("An offer",
                                                           common::PopupManager::AddMode::ShowAndRemove);
        m_game.Wait("MessagePopup");
        Controller().ShowPopupFromMarketing({}, AddMode::ShowImmediatelyAndRemoveOther);
    };
    Start();
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .travel = 4s});
    click();
    // Half a second is far less than the four that the answer takes, so only the waiting notice
    // can be the reply to the click.
    m_game.Run(0.5);
    EXPECT_TRUE(cardGames::CardGamesPopupManager::Instance()->IsWaitingIndicationOn());
    m_game.Wait("BattlePassPopupView");
    m_game.Key(Key::Back);
    WaitForLobby();

    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .travel = 15s});
    click();
    m_game.Click("WaitingNotice/Leave");
    // Runs until the late answer has come in. It must not open the road any more.
    m_game.Run(15);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "the player has left the wait";

    m_game.Stop();
    // Set while the game is stopped, so that the request of the next start meets it. The lobby is
    // then ready well before the plan.
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .travel = 8s});
    m_game.Restart();
    WaitForLobby();
    EXPECT_FALSE(Controller().IsActive());
    // There is no active plan yet, but the click isn't lost: the road opens when the plan arrives.
    click();
    m_game.Wait("BattlePassPopupView");
}

// The finger comes down where the Leave button was, after the answer has already begun to replace
// the waiting notice. The road has to open complete all the same.
TEST_F(BattlePass, ALeaveThatComesAfterTheAnswerSpoilsNoRoad)
{
    Start();
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .travel = 4s});
    const auto popups = common::PopupManager::Instance();
    popups->ShowMessagePopup("An offer", common::PopupManager::AddMode::ShowAndRemove);
    m_game.Wait("MessagePopup");
    Controller().ShowPopupFromMarketing({}, AddMode::ShowImmediatelyAndRemoveOther);
    // The place is noted while the button still exists. A click by name could not hit a button
    // that is on its way out.
    const auto leave = m_game.PointOn("WaitingNotice/Leave");
    // The popup on top begins to close once the answer is there, which is the short moment this
    // test is about.
    m_game.WaitUntil([&] { return popups->GetOpenPopup()->IsClosing(); }, "the road's turn");
    m_game.Press(leave);
    m_game.Release();
    // Waits for a step and not just for the view, because a road that was left halfway could stand
    // open and empty.
    m_game.Wait("BattlePassPopupView/Step1");
    m_game.Click("BattlePassPopupView/CloseButton");
    WaitForLobby();
}

TEST_F(BattlePass, TheRoadsArrowsLeadOnlyWhereThereAreSteps)
{
    Start();
    Open();
    EXPECT_FALSE(m_game.IsVisible("Ladder/Back"));
    Save("first-steps");
    // One page forward is enough to make the way back possible, so the other arrow appears.
    m_game.Click("Ladder/Forward");
    m_game.Wait("Ladder/Back");
    // Another window shape changes how much of the road fits in. The arrow may return after the
    // change, so the loop pages on until it is gone, at most ten times, and checks the end for
    // each height.
    for (const int height : {847, 900}) {
        engine::Screen::SetWindow(1600, height);
        m_game.Run(0.5);
        for (int pages = 0; pages < 10 && m_game.IsVisible("Ladder/Forward"); ++pages) {
            m_game.Click("Ladder/Forward");
            m_game.Run(1);
        }
        EXPECT_FALSE(m_game.IsVisible("Ladder/Forward")) << height;
    }
    EXPECT_TRUE(m_game.IsVisible("Ladder/Back"));
}

TEST_F(BattlePass, TheGuideEndsWithTheFirstPrizeAndAlsoWhenThatFails)
{
    Start();
    const auto open = [this] {
        // Zero means that the guide hasn't been seen. It has to be set before the road opens.
        cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
        Open();
    };
    open();
    Save("guide");
    m_game.IgnoreErrors("BattlePass Server");
    m_game.IgnoreErrors("HTTP status 500");
    // Only the first claim fails. The guide has to let go of the player even so, or nothing but
    // the failing button could be clicked.
    m_server.Inject({.where = "/services/battlepass/collectStagePrizes", .status = 500});
    m_game.Click("Step1/Free/Collect");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("Guide/Place");
    m_game.Click("BattlePassPopupView/CloseButton");
    m_game.WaitGone("BattlePassPopupView");
    m_game.Run(2);
    // After a visit to the road an offer of the pass could follow. It doesn't here, since the
    // claim failed and the prize is still there.
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "A prize waits.";

    open();
    m_game.Click("Step1/Free/Collect");
    m_game.WaitGone("Guide/Place");
    m_game.Run(2);
    Save("first-prize");
    // The prize is counted in the header as well as on the server once it has flown there.
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
}

TEST_F(BattlePass, TheGuideShowsTheFirstPrizeHoweverFarThePlayerHasComeAndCanBeLeft)
{
    // With 60 crowns the road would open further on, where the first step may be out of sight. The
    // guide has to bring it back into reach.
    Start(60);
    const std::function<void()> waysOut[] = {
        [this] { m_game.Click("BattlePassPopupView/CloseButton"); },
        [this] { m_game.Key(Key::Back); },
        [this] {
            // A click on the dimmed part ends only the guide. The road stays open and needs its
            // own click.
            m_game.Click("Guide/Dim");
            m_game.WaitGone("Guide/Place");
            m_game.Click("BattlePassPopupView/CloseButton");
        },
    };
    for (const auto& leave : waysOut) {
        // Each way out ends the guide, so it is made unseen again for the next one.
        cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
        Open();
        Save("guide-far");
        EXPECT_TRUE(m_game.CanClick("Step1/Free/Collect"));
        leave();
        m_game.WaitGone("BattlePassPopupView");
        cardGames::PopupManager::Instance()->RemoveAllPopups(); // an offer
        m_game.Run(1);
    }
}

// The plan names 7.77 while the store sells for 9.99. The player has to see what will really be
// charged.
TEST_F(BattlePass, TheOfferShowsThePriceThatTheStoreAsksFor)
{
    const auto claimAnotherPrice = [](const std::string& plan) {
        return std::regex_replace(plan, std::regex(R"("tCt":"9\.99")"), R"("tCt":"7.77")");
    };
    // The plan is loaded more than once during Start, so the changed price has to last for several
    // answers.
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .times = 9, .change = claimAnotherPrice});
    Start();
    Open();
    // Proves that the changed plan has arrived. Without this the price below would say nothing
    // about its source.
    EXPECT_EQ(Controller().Model()->PaidProduct()->price, "7.77");
    m_game.Click("Heads/Paid/Activate");
    m_game.Wait("BattlePassActivatePopup/Buy/Price", "$9.99");
}

TEST_F(BattlePass, NobodyIsOfferedThePassWhilePrizesWait)
{
    // Asks for the offer, looks whether it came within a second, and clears the popups so that the
    // next question starts from a free lobby. The default mode is that of an offer nobody asked
    // for.
    const auto isOffered = [&](AddMode mode = AddMode::AddToQueueEnd) {
        Controller().ShowPopupFromMarketing(Offer::Completed, mode);
        m_game.Run(1);
        const bool isShown = m_game.IsVisible("BattlePassCompletedPopup");
        cardGames::PopupManager::Instance()->RemoveAllPopups();
        m_game.Run(1);
        return isShown;
    };
    // The offers come when the road is closed, so a visit gives them their occasion.
    const auto leaveRoad = [this] {
        Open();
        m_game.Click("BattlePassPopupView/CloseButton");
        m_game.Run(2);
    };
    Start(60);
    ComeBack(0); // The sign-in brings the offers.
    leaveRoad();
    EXPECT_FALSE(cardGames::PopupManager::Instance()->IsPopupShown());
    EXPECT_FALSE(isOffered());
    EXPECT_TRUE(isOffered(AddMode::ShowImmediatelyAndRemoveOther)) << "The player has asked for it.";

    ChangeRecord("pass", [](Json& record) {
        Json steps = Json::Array();
        // All thirty steps count as collected, those beyond the reach of 60 crowns too, so that no
        // prize can hold back the offer.
        for (int step = 1; step <= 30; ++step)
            steps.Add(step);
        record.Set("free", steps);
    });
    // Three days are 72 hours, so 73 are just enough for the campaign to show an offer again.
    ComeBack(73 * hour); // The campaign shows its offers once in three days.
    leaveRoad();
    m_game.Wait("BattlePassCompletedPopup");
}

TEST_F(BattlePass, AnOfferBeforeTheFirstPrizeShowsTheReachedSteps)
{
    Start(60);
    // Asks for the offer that follows collected rewards, but nothing has been collected yet. The
    // one for reached steps has to take its place.
    Controller().ShowPopupFromMarketing(Offer::Rewards, AddMode::ShowImmediatelyAndRemoveOther);
    m_game.Wait("BattlePassCompletedPopup");
}

TEST_F(BattlePass, ACancelledPurchaseUnlocksNothingAndBlocksNothing)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Wait("BattlePassActivatePopup/Words");
    Save("activate-offer");
    // The second round needs the offer to be still open and its button to work after the first
    // failure.
    for (const char* answer : {"TestStoreDialog/Cancel", "TestStoreDialog/Decline"}) {
        m_game.Click("BattlePassActivatePopup/Buy");
        m_game.Click(answer);
        m_game.Click("PurchaseFailedPopup/OK");
    }
    // Neither does the purchase of something else.
    m_game.Run(3);
    const int64_t before = Account().coins;
    // Buys an ordinary package while the offer of the pass is still open underneath. The offer
    // hears of this purchase too and must not take it for its own.
    cardGames::CashierController::Instance()->BuyPackage({"p1"}, {}, false,
                                                         cardGames::PopupManager::AddMode::ShowAndKeep);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(3);
    // The coins of the store's first package, no more and no less.
    EXPECT_EQ(Account().coins,
              before + server::CoinsIn(server::ReadData("store.json")["bPe"]["pks"][size_t(0)]["gLt"]));
    EXPECT_EQ(Record()["passes"].Int(), 0);
    m_game.Click("BattlePassActivatePopup/CloseButton");
    m_game.Wait("BattlePassPopupView");
    EXPECT_TRUE(m_game.IsVisible("Heads/Paid/Activate"));
}

TEST_F(BattlePass, WhatComesWithThePassIsToldOnce)
{
    Start(12);
    Open();
    // Adds 4321 coins to the answer of the purchase, as goods that come along with the pass.
    m_server.Inject({.where = "/api/purchase", .change = ChangeReply([](Json& reply) {
                                                   reply.Set("rGs",
                                                             Json::Parse(R"([{"gTe": "C", "quy": 4321}])"));
                                               })});
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    m_game.WaitGone("BattlePassActivatePopup");
    m_game.Run(4);
    m_game.Key(Key::Back);
    // The amount in the brackets makes sure that this is the popup with the added coins.
    m_game.Click("GoodsReceivedPopup[*4,321*]/OK");
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(3);
    // A purchase is reported to more than one listener, so a second popup could still have been
    // waiting in the queue.
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
}

TEST_F(BattlePass, TheLastDaysShowWhatThePassBringsOnlyToItsOwners)
{
    // Parts that are of use only with the pass. Step30/Free is checked apart from them, to show
    // that the road itself is there and just these are hidden.
    const char* broughtByPass[] = {"Heads/Paid", "Step30/Paid", "Vault/Hint", "Crowns/Coins"};
    Start(465);
    // Moves the clock to 71 hours before the end, just under three days.
    ComeBack(double(Controller().Model()->endDate - engine::Clock::UnixSeconds()) - 71 * hour);
    Open();
    Save("last-days", 3);
    EXPECT_TRUE(m_game.IsVisible("Step30/Free"));
    for (const char* part : broughtByPass)
        EXPECT_FALSE(m_game.IsVisible(part)) << part << " can't be had any more";

    // The owner comes back at the same time with the same crowns, so the pass alone makes the
    // difference.
    ChangeRecord("pass", [](Json& record) { record.Set("passes", 1); });
    ComeBack(0);
    Open();
    Save("last-days-of-an-owner", 3);
    for (const char* part : broughtByPass)
        EXPECT_TRUE(m_game.IsVisible(part)) << part;
}

TEST_F(BattlePass, TheRoadStaysClosedIfItsSeasonEndsWhileItOpens)
{
    Start(293);
    // In two steps, because the sign-in takes some time itself: first to a minute before the end,
    // then in the running lobby to the last two seconds.
    ComeBack(double(Controller().Model()->endDate - engine::Clock::UnixSeconds() - 60));
    m_game.Run(double(Controller().Model()->endDate - engine::Clock::UnixSeconds() - 2));
    // With two seconds left and four for the answer, the season ends about two seconds before the
    // road could open.
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .travel = 4s});
    m_game.Click("LeftPanel/BattlePassButton");
    m_game.Wait("MessagePopup", "The Season's Road has ended*");
    m_game.Click("MessagePopup/OK");
    m_game.Run(2);
    // The late answer must neither open the road nor bring a second message.
    EXPECT_FALSE(m_game.IsVisible("BattlePassPopupView"));
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
}

TEST_F(BattlePass, ImpatientClicksClaimAPrizeOnce)
{
    Start(293);
    Open();
    // The answer takes two seconds and the four clicks less than one, so all of them fall into the
    // first claim. The high count gives further claims the same answer, if there were any.
    m_server.Inject({.where = "/services/battlepass/collectStagePrizes",
                     .times = 9,
                     .delay = 2s,
                     .reply = R"({"collectStagePrizes": {"sts": "F", "eNr": 5}})"});
    m_game.ExpectError("Internal Error");
    // Empties the list, so that only claims made from here on are counted.
    m_server.TakeReceived();
    for (int click = 0; click < 4; ++click) {
        m_game.Click("Step23/Free/Collect");
        m_game.Run(0.2);
    }
    m_game.Click("MessagePopup/OK");
    m_game.Run(10);
    // Several refused claims would have queued several messages.
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), "/services/battlepass/collectStagePrizes",
                                 &server::LocalServer::Received::path),
              1);
}

TEST_F(BattlePass, AnOfferSaysThatItsSeasonHasEnded)
{
    Start(400);
    Open();
    // With 400 crowns this button leads to the offer for reached steps, while the tests with 12
    // crowns get BattlePassActivatePopup.
    m_game.Click("Heads/Paid/Activate");
    m_game.Wait("BattlePassCompletedPopup/Buy");
    // The season ends while the offer is open. It has to close by itself and not go on selling a
    // pass for a road that is over.
    m_game.Skip(double(Controller().Model()->endDate - engine::Clock::UnixSeconds()));
    m_game.Wait("MessagePopup", "The Season's Road has ended*");
    EXPECT_FALSE(m_game.IsVisible("BattlePassCompletedPopup"));
    m_game.Click("MessagePopup/OK");
    WaitForLobby();
}

TEST_F(BattlePass, TheVaultSaysThatItsCoinsNeedThePass)
{
    Start(465);
    // Both states have to look alike to a player without the pass: the coins are shown along with
    // what they need, and nothing invites to earn more.
    for (const char* state : {"L", "I"}) { // Some servers lock it for those without the pass.
        SCOPED_TRACE(state);
        const auto name = ChangeReply([=](Json& progress) { progress.Set("vSe", state); });
        m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .change = name});
        Open();
        m_game.Wait("Vault/Hint/Filling/Coins", "*20K");
        EXPECT_TRUE(m_game.IsVisible("Vault/Hint/Filling/[with the Drover's Pass]"));
        EXPECT_FALSE(m_game.IsVisible("Vault/Hint/Filling/Earn"));
        Save("vault-locked", 3);
        m_game.Click("BattlePassPopupView/CloseButton");
        m_game.WaitGone("BattlePassPopupView");
        m_game.Run(1);
    }
}

TEST_F(BattlePass, TheVaultFillsAndIsPaidOnceWhenTheSeasonEnds)
{
    Start(420);
    // Gives the pass without a purchase. SetCrowns then loads the progress, so the client learns
    // of both changes at once.
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records["pass"].Set("passes", 1); });
    SetCrowns(430);
    Open();
    Save("vault-empty");
    m_game.Click("BattlePassPopupView/CloseButton");
    SetCrowns(420 + 67);
    Open();
    m_game.Screenshot("vault-filling");
    m_game.Run(2);
    Save("vault");

    // The game stays open for 660 hours. With the 20 hours further down this makes 680, eight more
    // than a whole round, so the last visit lies in the next one.
    m_game.Skip(season - 12 * hour);
    m_game.WaitGone("BattlePassPopupView");
    m_game.Wait("MessagePopup", "The Season's Road has ended*");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("MessagePopup", "You have been away*"); // for weeks
    m_game.Click("MessagePopup/OK");
    // The vault is paid out at a sign-in, not in the session that saw the season end.
    ComeBack(0);
    m_game.Wait("GeneralBonusPopup");
    Save("season-end");
    m_game.Click("GeneralBonusPopup/Collect");
    m_game.WaitGone("GeneralBonusPopup");
    m_game.Run(3);
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
    // Taken after the payment, so that another sign-in 20 hours later would show if the vault were
    // paid twice.
    const int64_t after = Account().coins;
    ComeBack(20 * hour);
    EXPECT_FALSE(m_game.IsVisible("GeneralBonusPopup"));
    EXPECT_EQ(Account().coins, after);
    Open();
    m_game.Run(1);
    Save("next-season");
    EXPECT_EQ(Controller().Model()->currentStage, 1);
}

TEST_F(BattlePass, TheButtonLeavesWithTheSeason)
{
    Start();
    m_game.Wait("LeftPanel/BattlePassButton");
    // Changes only the client's model. The button has to compare the end with the clock, since no
    // answer tells it that the season is over.
    Controller().Model()->endDate = engine::Clock::UnixSeconds();
    Controller().OnData.Raise();
    m_game.WaitGone("LeftPanel/BattlePassButton", 1);
}

TEST_F(BattlePass, CrownsOfAMatchShowBesideItsResultsAndLeadOn)
{
    Start(3);
    Join(110);
    Save("table");
    // The strip belongs to the results and must not be seen while cards are played.
    EXPECT_FALSE(m_game.IsVisible("Strip/BattlePass"));
    EndMatch(true, 200);
    m_game.Run(6);
    Save("results");
    m_game.Click("Strip/BattlePass");
    m_game.Wait("BattlePassPopupView");
    Save("over-results");
    // The road was opened over the results, so closing it leads back to them, and the strip works
    // a second time.
    m_game.Click("BattlePassPopupView/CloseButton");
    m_game.WaitGone("BattlePassPopupView");
    Save("results-again");

    m_game.Click("Strip/BattlePass");
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    // Away from the lobby the unlocked pass is announced in a popup of its own, and the offer
    // beneath must be gone by then.
    m_game.Wait("PassUnlockedPopup");
    EXPECT_FALSE(m_game.IsVisible("BattlePassActivatePopup")) << "the bought pass is still offered";
    Save("bought-over-results");
}

TEST_F(BattlePass, TheRoadStaysClosedWhenARematchWasAskedFor)
{
    Start(1000);
    Join(620);
    EndMatch();
    WaitForControl();
    // Shows that the strip could be clicked a moment ago, so that the check after the rematch
    // means something.
    EXPECT_TRUE(m_game.CanClick("Strip/BattlePass"));
    // From here on a new match may begin at any moment, and a road opened now would lie over it.
    m_game.Click("Controls/Rematch");
    m_game.Run(0.5);
    EXPECT_FALSE(m_game.CanClick("Strip/BattlePass"));
}

TEST_F(BattlePass, AMissionBringsCrownsAndThenShowsTheNewStep)
{
    // Doesn't use Start, so the crowns stay as the server gives them and its fault policy isn't
    // set.
    StartInLobby({.level = 17, .features = {"battlePass", "missions"}});
    while (!Controller().IsActive())
        ComeBack(6 * hour);
    Open();
    m_game.Click("BattlePassPopupView/CloseButton"); // The player has seen it now.
    m_game.WaitGone("BattlePassPopupView");

    // The account is changed while the game is closed, so that the next sign-in brings the
    // finished mission.
    m_game.Stop();
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        Json run = account.records["missions"]["daily"];
        Json mission = run["mission"];
        std::vector<Json> challenges(mission["chs"].begin(), mission["chs"].end());
        // Marks the first of the challenges as completed. Each level is then set back into the one
        // around it, up to the record, for a change further down to count.
        challenges[0].Set("cSs", "C");
        account.records["missions"].Set("daily", run.Set("mission", mission.Set("chs", challenges)));
    });
    ComeBack(0);
    m_game.Click("Footer/Missions");
    m_game.Wait("DailyMissionPopup/MissionBar", "0/5*");
    Save("missions");
    m_game.Click("DailyMissionPopup/[Collect]");
    m_game.Wait("AdHocMissionClaimPopup");
    Save("prize");
    m_game.Click("AdHocMissionClaimPopup/Collect");
    m_game.WaitGone("AdHocMissionClaimPopup");
    // One of five is counted only after the prize was taken, not when the mission was completed.
    m_game.Wait("DailyMissionPopup/MissionBar", "1/5*");
    m_game.Click("DailyMissionPopup/CloseButton");
    // Nobody has clicked for the road here. It opens because the mission's crowns have reached a
    // new step.
    m_game.Wait("BattlePassPopupView");
    m_game.Run(3);
    Save("next-step");

    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records["pass"].Set("passes", 1); });
    // These crowns go beyond the last step and fill the vault, so the bar has to show coins in
    // place of a step.
    SetCrowns(420 + 67);
    ComeBack(0);
    m_game.Click("Footer/Missions");
    m_game.Wait("MissionBar/Coins");
    Save("vault");
    EXPECT_FALSE(m_game.IsVisible("MissionBar/Stage"));
}

TEST_F(BattlePass, TheRoadBeginsAnewAfterATesterHasTakenTheCrowns)
{
    Start(300);
    // With 300 crowns the road opens far from its first step, so that step can't be clicked. With
    // none it has to be in view again, which fails if the road keeps its old place.
    for (const int crowns : {300, 0}) {
        SetCrowns(crowns);
        Open();
        EXPECT_EQ(m_game.CanClick("Step1/Free/Collect"), crowns == 0);
        m_game.Click("BattlePassPopupView/CloseButton");
        m_game.Run(1);
        cardGames::PopupManager::Instance()->RemoveAllPopups(); // an offer
        m_game.Run(1);
    }
}

TEST_F(BattlePass, IsNotIntroducedToAPlayerWhoHasOpenedIt)
{
    m_server.SetDistances({}); // so that bingo's introduction comes before the news
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .delay = 1s}); // so that bingo is first
    StartInLobby({.level = 20,
                  .settings = {{"isDailyMissionFTUEDisabled", 1}},
                  .seesIntroductions = true,
                  .features = {"battlePass", "bingo"}});
    m_game.Wait("BingoLobbyFTUE");
    // The introduction of the road could be queued from this moment on, as the plan is there.
    // Bingo's still covers the lobby.
    m_game.WaitUntil([] { return Controller().IsActive(); }, "the plan");
    m_game.Key(Key::Back);
    Controller().OpenBattlePass(features::TollgrovePopupAddMode::AddToQueueEnd); // as after a mission's prize
    m_game.Wait("BattlePassPopupView");
    m_game.Run(2);
    cardGames::PopupManager::Instance()->RemoveAllPopups();
    m_game.WaitGone("BattlePassPopupView");
    // Leaves the lobby free for five seconds, in which a queued introduction would show itself.
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("GamePassLobbyFTUE"));
}

TEST_F(BattlePass, TheGuideWaitsForAnOpeningThatSucceeds)
{
    Start();
    cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
    m_game.IgnoreErrors("BattlePass Server");
    m_game.IgnoreErrors("HTTP status 500");
    FailRequest("battlepass", "getUserPlanProgress");
    // Clicked directly, since Open would wait for a view that doesn't come this time.
    m_game.Click("LeftPanel/BattlePassButton");
    m_game.Click("MessagePopup/OK");
    Open();
    // The failed attempt must not count as the one on which the guide was shown.
    EXPECT_TRUE(m_game.IsVisible("Guide/Place"));
}

TEST_F(BattlePass, AClaimWithoutAnAnswerIsPaidOnce)
{
    Start(12);
    m_game.IgnoreErrors("BattlePass Server");
    m_game.IgnoreErrors("collectStagePrizes");
    Open();
    // Each claim is carried out but its answer gets lost, up to five times. Repeated attempts must
    // neither pay again nor leave the button there.
    m_server.Inject({.where = "/services/battlepass/collectStagePrizes", .times = 5, .cutAfter = true});
    const int64_t before = Account().coins;
    m_game.DoubleClick("Step1/Free/Collect");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("Step1/Free/Collect");
    // The expected amount comes from the server's data, so the test holds when the first prize is
    // changed there.
    const int64_t prize = server::CoinsIn(server::ReadData("battlePass.json")["steps"][size_t(0)]["free"]);
    EXPECT_EQ(Account().coins, before + prize);
    m_game.Click("BattlePassPopupView/CloseButton");
    // No answer to the claim has told the client of the coins, so it has to learn of them in
    // another way.
    m_game.WaitUntil([&] { return cardGames::SignedInPlayer()->GetCoins() == before + prize; }, "the prize");
}

TEST_F(BattlePass, ABoughtPassIsNotSoldAgainWhileTheProgressIsOnItsWay)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    // Set after the offer was opened, so that just the progress after the purchase is late. For
    // five seconds the client knows of the payment but not yet of the unlocked plan.
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .delay = 5s});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(2);
    EXPECT_FALSE(m_game.CanClick("BattlePassActivatePopup/Buy"));
    // Possible only when the progress has come in and unlocked the paid side.
    m_game.Click("Step1/Paid/Collect");
}

TEST_F(BattlePass, APassThatIsPaidAfterTheSeasonIsForTheNextOne)
{
    Start(420);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassCompletedPopup/Buy");
    // Goes ten seconds beyond the end while the store's dialog is open, so the payment is made
    // when the season is already over.
    m_game.Skip(double(Controller().Model()->endDate - engine::Clock::UnixSeconds()) + 10);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("MessagePopup", "*Your pass is for the next one.");
    EXPECT_FALSE(m_game.IsVisible("BattlePassCompletedPopup"));
    // The server has kept the pass, so the promise in the message is true.
    EXPECT_EQ(Record()["passes"].Int(), 1);
}

TEST_F(BattlePass, APassThatIsPaidWhenTheServerHasClosedTheRoadBringsWhatTheMessageSays)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    // Read before the payment, so that the difference is just what the purchase has brought.
    const int64_t coins = Account().coins;
    // The road closes on the server when the store's dialog is already open, and the client
    // doesn't know of it when it pays.
    m_server.RunFeatures({"none"});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("MessagePopup", "The Season's Road has closed.\nYou get *400*for your payment.");
    // The 400 of the message are thousands, so the account has to grow by 400'000.
    EXPECT_EQ(Account().coins, coins + 400'000);
}

TEST_F(BattlePass, APassThatWasPaidBeforeItsSeasonIsKnownIsNotSoldAgain)
{
    Start(12);
    // First the repeated payment gets its regular answer, then it is only told that it was
    // credited before. The player has to see the same in both rounds.
    for (const bool isAnswerLost : {false, true}) {
        SCOPED_TRACE(isAnswerLost);
        Open();
        m_game.Click("Heads/Paid/Activate");
        m_game.Click("BattlePassActivatePopup/Buy");
        m_game.Click("TestStoreDialog/LeavePending");
        m_game.Wait("PurchaseFailedPopup");
        // The payment stays pending in the store, and the game has no chance to save anything on
        // its way out.
        m_game.Stop(Exit::Kill);
        if (isAnswerLost)
            LoseAnswerToPurchase();
        // The payment is settled before the plan arrives, so the client can't yet compare it with
        // a season.
        m_server.Inject({.where = "/services/battlepass/getActivePlan", .delay = 4s});
        // The progress denies the pass, so the hidden button below can only come from what the
        // client remembers of the payment.
        m_server.Inject(
            {.where = "/services/battlepass/getUserPlanProgress", .times = 5, .change = WithoutPass});
        m_game.Restart();
        WaitForLobby();
        m_game.Wait("MessagePopup", "*Your pass is paid.*");
        m_game.Click("MessagePopup/OK");
        Open();
        EXPECT_FALSE(m_game.IsVisible("Heads/Paid/Activate"));
        // Back to an account without a pass and a server without faults, or the second round would
        // find nothing to buy.
        m_server.ClearFaults();
        ChangeRecord("pass", [](Json& record) { record.Set("passes", 0); });
        m_game.Restart();
        WaitForLobby();
    }
}

TEST_F(BattlePass, APaymentThatBroughtCoinsInsteadIsForNoLaterSeason)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    m_game.Click("TestStoreDialog/LeavePending");
    m_game.Wait("PurchaseFailedPopup");
    m_game.Stop();
    // The pending payment is settled at the next start. The road is closed by then, so it brings
    // goods and no pass.
    m_server.RunFeatures({"none"});
    m_game.Restart();
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Run(60);
    common::PopupManager::Instance()->RemoveAllPopups(); // the coins came with a deck
    m_server.RunFeatures({"battlePass"});
    Controller().Initialize();
    m_game.Run(2);
    Open();
    // This click is the check: the button must be there, as the settled payment may not count as a
    // pass for the road that has come back.
    m_game.Click("Heads/Paid/Activate");
}

TEST_F(BattlePass, APassWhoseAnswerWasLostIsNotSoldAgain)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    LoseAnswerToPurchase();
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .times = 9, .change = WithoutPass});
    m_game.Click("TestStoreDialog/Buy");
    // Two messages in this order: the first says that the payment is known, the second that the
    // goods are still to come.
    for (const char* message : {"*Your pass is paid.*", "*on its way.*"}) {
        m_game.Wait("MessagePopup", message);
        m_game.Click("MessagePopup/OK");
    }
    m_game.Run(5); // for the login that tells what the player owns
    Open();
    // Neither the purchase nor the progress has shown the pass, and yet it must not be for sale
    // again.
    EXPECT_FALSE(m_game.IsVisible("Heads/Paid/Activate"));
}

TEST_F(BattlePass, ABoughtPassIsNotSoldAgainUntilTheProgressShowsIt)
{
    // Three ways for the progress to tell nothing of the pass: the request fails, the server
    // refuses it, or a regular answer comes without the pass.
    const server::Fault faults[] = {
        {.times = 3, .status = 500},
        {.times = 2, .reply = R"({"getUserPlanProgress": {"sts": "F", "eNr": 5}})"},
        {.times = 5, .change = WithoutPass}, // The server unlocks it later.
    };
    Start(12);
    m_game.IgnoreErrors("BattlePass Server");
    m_game.IgnoreErrors("HTTP status 500");
    for (server::Fault fault : faults) {
        SCOPED_TRACE(&fault - faults);
        Open();
        m_game.Click("Heads/Paid/Activate");
        m_game.Click("BattlePassActivatePopup/Buy");
        // Injected only after the road and the offer are open, so that the fault meets the
        // requests that follow the purchase.
        fault.where = "/services/battlepass/getUserPlanProgress";
        m_server.Inject(fault);
        m_game.Click("TestStoreDialog/Buy");
        m_game.WaitGone("BattlePassActivatePopup");
        m_game.Wait("MessagePopup", "*Your pass is paid.*");
        m_game.Click("MessagePopup/OK");
        // Only in this case are the answers complete, so only here can the road be opened before
        // the pass has arrived.
        if (fault.change) {
            Open();
            EXPECT_FALSE(m_game.IsVisible("Heads/Paid/Activate"));
        }
        // The client has to go on asking by itself until the faults are used up. Nothing is
        // clicked in the meantime.
        m_game.Wait("Step1/Paid/Collect", 60);
        EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
        // Takes the pass away again, so that the next fault can be tried with a new purchase.
        ChangeRecord("pass", [](Json& record) { record.Set("passes", 0); });
        m_game.Restart();
        WaitForLobby();
        m_game.Run(2);
    }
}

TEST_F(BattlePass, ABoughtPassArrivesDuringAMatchThatBeganMeanwhile)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    const std::string progress = "/services/battlepass/getUserPlanProgress";
    // The first answer comes at once and leads to the message. The second one is under way for 20
    // seconds, enough to begin a match, and doesn't show the pass either, so a later question has
    // to bring it.
    m_server.Inject({.where = progress, .change = WithoutPass});
    m_server.Inject({.where = progress, .travel = 20s, .change = WithoutPass});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("MessagePopup", "*Your pass is paid.*");
    m_game.Click("MessagePopup/OK");
    m_game.Run(3);
    Join(110);
    // Reads the model, because at the table no popup may tell of the pass.
    m_game.WaitUntil([] { return Controller().Model()->HasEligiblePaidPlan(); }, "the pass", 60);
}

TEST_F(BattlePass, APaymentThatIsConfirmedDuringASearchLeavesTheMatchAlone)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    PayDuringSearch();
    // The message that was held back during the match comes first, and the unlocked pass after it.
    m_game.Click("MessagePopup/OK"); // The purchase is here.
    m_game.Wait("PassUnlockedPopup");
}

TEST_F(BattlePass, APaymentForAClosedRoadLeavesTheMatchAloneToo)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Click("BattlePassActivatePopup/Buy");
    // The offer was opened while the road was still there, so the client pays for something that
    // the server can no longer give.
    m_server.RunFeatures({"none"});
    PayDuringSearch();
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Wait("NewDeckOpeningPopup");
    // The new deck came with the goods. It is cleared away to let the message behind it show.
    common::PopupManager::Instance()->RemoveAllPopups();
    m_game.Wait("MessagePopup", "The Season's Road has closed.*");
}

TEST_F(BattlePass, AnOpenOfferShowsThePriceAtWhichThePassIsSold)
{
    Start(12);
    Open();
    m_game.Click("Heads/Paid/Activate");
    m_game.Wait("BattlePassActivatePopup/Buy", "$9.99");
    // Replaces every 9.99 in the plan and not just the price under tCt, so the store asks for the
    // new price as well.
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .change = [](const std::string& plan) {
                         return std::regex_replace(plan, std::regex(R"(9\.99)"), "12.99");
                     }});
    Controller().Initialize();
    // Finds the button only if its label has changed in the offer that is already open.
    m_game.Click("BattlePassActivatePopup/Buy[$12.99]");
    m_game.Wait("TestStoreDialog/Price", "$12.99");
}

TEST_F(BattlePass, CoinsWithTheProductOfThePassAreNoPass)
{
    Start(12);
    const auto* pass = Controller().Model()->PaidProduct();
    // Raised by hand, as if package p1 had been sold under the product of the pass. The product
    // alone must not be taken for a bought pass.
    cardGames::CashierController::Instance()->PurchaseCompleted.Raise({"p1", pass->externalProductID}, {});
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
}

TEST_F(BattlePass, TheSeasonsChestWaitsForTheEndOfTheMatch)
{
    Start();
    Join(110);
    // The answer comes in the middle of the match, so the goods are on the account long before the
    // chest can show them.
    PayLeftovers(someGems);
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("PassEndedPopup"));
    ExpectBalancesOfServer();
    EndMatch();
    BackToLobby();
    m_game.Wait("PassEndedPopup/Logo");
    Save("chest");
    CloseSeasonsChest();
    m_game.Run(3);
    ExpectBalancesOfServer();
    // Coins may be held back from the header until the chest has shown them. A hold that remained
    // would keep the header too low for good.
    EXPECT_EQ(foundation::BalanceHold::AllCoins(), 0);
}

TEST_F(BattlePass, PortraitsAmongManyLeftoversAreNoLargerThanTheOtherGoods)
{
    Start();
    Json prizes = Json::Array();
    // Adds up the free and the paid prizes of all steps, which makes the row of goods as crowded
    // as it can get from this data.
    for (const Json& step : server::ReadData("battlePass.json")["steps"])
        prizes = server::Wallet::Sum(prizes, Json::Array({step["free"], step["paid"]}));
    PayLeftovers(prizes);
    m_game.Wait("PassEndedPopup/Logo");
    m_game.Click("PassEndedPopup");
    Save("opened", 2);
    const auto row = m_game.Find("PassEndedPopup/Prizes/Goods");
    const auto portraits = row->GetAllBelow<cardGames::MAvatarView>();
    EXPECT_EQ(portraits.size(), 3U);
    // The first child of the row gives the measure, with one unit of tolerance for rounding.
    for (const auto& portrait : portraits)
        EXPECT_NEAR(portrait->Object()->Width(), row->Child(0)->Width(), 1);
}

TEST_F(BattlePass, LeftoversCountOnceAlsoIfAnotherFeatureTellsTheGemsMeanwhile)
{
    Start(0, {.level = 18, .features = {"battlePass", "miniGame"}});
    // The other feature answers after three seconds, so the leftovers arrive once before it and
    // once after it. In neither order may the gems be counted twice.
    for (const auto travel : {0s, 4s}) {
        m_server.Inject({.where = "/services/minigame/getUserPlanProgress", .delay = 3s});
        // Not ComeBack, whose two seconds would use up most of the delay before the leftovers are
        // even asked for.
        ComeBackAfter(0);
        PayLeftovers(someGems, travel);
        m_game.Run(6);
        ExpectBalancesOfServer();
    }
}

// The first attempt is paid, and the second one brings no news.
TEST_F(BattlePass, WhatALostAnswerHasPaidReachesTheHeader)
{
    Start();
    m_game.IgnoreErrors("getActivePlan");
    m_game.IgnoreErrors("Transferred a partial file");
    // The server does its work but the answer is cut, so the client asks again and gets a plan
    // that mentions no payment.
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .cutAfter = true});
    // Stands for what the lost answer would have told. The header can show it only if the client
    // asks for the balance itself.
    m_server.Grant(app::Driver::playerId, server::Wallet::Coins(431'000));
    Controller().Initialize();
    m_game.Run(4);
    ExpectBalancesOfServer();
}

// The answer may bring leftovers, but a login would only ask the same question again.
TEST_F(BattlePass, ThePlayerSignsInOnceWhileTheServiceFails)
{
    m_game.IgnoreErrors("");
    // A failed request, and a reply that can't be read as JSON.
    for (const server::Fault& fault : {server::Fault{.status = 500}, server::Fault{.reply = "<html>"}}) {
        int logins = 0;
        // Counts the logins and answers only the request for the plan with the fault. Everything
        // else goes through, so the lobby can open.
        m_server.SetFaultPolicy([&](std::string_view where, std::string_view) {
            logins += where == "/api/login";
            return where == "/services/battlepass/getActivePlan" ? std::optional(fault) : std::nullopt;
        });
        // The game starts in the first round and signs in again in the second. Either way one
        // login is expected, and each further one would come from the failing service.
        if (m_game.IsRunning())
            ComeBack(0);
        else
            StartInLobby({.level = 17, .features = {"battlePass"}});
        m_game.Run(30);
        EXPECT_EQ(logins, 1);
        EXPECT_TRUE(cardGames::PopupManager::Instance()->IsLobbyFree());
    }
    // The policy refers to variables of the loop, so it has to go before anything else is
    // requested.
    m_server.SetFaultPolicy({});
}

TEST_F(BattlePass, LeavingDuringAClaimLosesNothing)
{
    Start(12);
    Open();
    m_server.Inject({.where = "/services/battlepass/collectStagePrizes", .delay = 10s});
    m_game.Click("Step1/Free/Collect");
    m_game.Run(0.5);
    m_game.Click("BattlePassPopupView/CloseButton");
    m_game.WaitGone("BattlePassPopupView");
    // Longer than the ten seconds of the delay, so the answer arrives when the road that asked for
    // it is closed.
    m_game.Run(12);
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
    EXPECT_EQ(Record()["free"].Count(), 1U);
}

// They may be others than before, or without a prize, and each row may number them in its own way.
TEST_F(BattlePass, AnOpenRoadTakesTheStepsOfTheProgress)
{
    Start(12);
    ChangeRecord("pass", [](Json& record) { record.Set("passes", 1); });
    Open();
    const auto change = ChangeReply([](Json& progress) {
        Json rows = Json::Array();
        for (const Json& row : progress["bTs"]) {
            Json steps = Json::Array();
            // The first row loses the prize of its first step, and its other steps bring 77,000
            // coins. From the second row on the prizes stay, but each oId is raised by 100.
            for (Json step : row["bSs"])
                steps.Add(!rows.IsEmpty()   ? step.Set("oId", step["oId"].Int() + 100)
                          : steps.IsEmpty() ? step.Remove("gLt")
                                            : step.Set("gLt", server::Wallet::Coins(77'000)));
            rows.Add(Json(row).Set("bSs", steps));
        }
        progress.Set("bTs", rows);
    });
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .change = change});
    // Loads the changed progress while the road is open, so its steps have to be filled anew in
    // place.
    Controller().Initialize();
    m_game.Wait("Step2/Free/[*77K]");
    m_game.Click("Step2/Paid/Collect");
    m_game.Run(1);
    // The step is claimed by its place on the road. The raised number of its row must not get into
    // the claim.
    EXPECT_EQ(Record()["paid"].Write(), "[2]");
}

TEST_F(BattlePass, AnotherSeasonClosesTheRoadOfTheLastOne)
{
    Start(293);
    Open();
    // A plan with another id is another season, even though the end of the old one hasn't come by
    // the clock.
    const auto beginAnew = ChangeReply([](Json& plan) { plan.Set("pId", plan["pId"].Int() + 1); });
    m_server.Inject({.where = "/services/battlepass/getActivePlan", .change = beginAnew});
    // Leaves three seconds in which the new season is known but its progress isn't. The old steps
    // must not be claimed in this time.
    m_server.Inject({.where = "/services/battlepass/getUserPlanProgress", .travel = 3s});
    Controller().Initialize();
    m_game.Wait("MessagePopup", "The Season's Road has ended*");
    EXPECT_FALSE(m_game.CanClick("Step22/Free/Collect")) << "its prizes are not known yet";
}

}
