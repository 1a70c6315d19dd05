// The season's road: its prizes, its pass and its end.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "cardGames/store/CashierController.h"
#include "common/popups/PopupManager.h"
#include "foundation/BalanceHold.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "server/World.h"

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

constexpr double hour = 3600;
// 672 hours are 28 days. The vault test counts on this length to land first in the pause and then
// in the next season.
constexpr double season = 672 * hour; // with the pause after it

class Pass : public MatchScenario {
protected:
    // Leaves the player in the lobby with a running season and the given crowns on both the server
    // and the client.
    void Start(int crowns = 0)
    {
        StartInLobby({.level = 17, .isTester = true, .features = {"pass"}});
        // The clock may stand in the pause between two seasons, so the player returns in steps of
        // six hours until a plan is active. The loop has no limit of its own.
        while (!Controller().IsActive())
            ComeBack(6 * hour);
        SetCrowns(crowns);
    }
    // Looks the instance up on every call, so tests keep no reference across a ComeBack.
    static rummy::RummyBattlePassController& Controller()
    {
        return *rummy::RummyBattlePassController::Instance();
    }
    // Zero seconds is a valid absence: the player merely signs in again. The two seconds
    // afterwards give the lobby time to settle.
    void ComeBack(double seconds)
    {
        ComeBackAfter(seconds);
        game.Run(2);
    }
    void Open()
    {
        game.Click("LeftPanel/BattlePassButton");
        game.Wait("BattlePassPopupView");
        game.Run(1);
    }
    // Writes the crowns into the server's record and then has the client load them. Without
    // Initialize the client would go on with the crowns it already knows.
    void SetCrowns(int crowns)
    {
        server.Change(app::Driver::PlayerId,
                      [=](server::Player& account) { account.records["pass"].Set("crowns", crowns); });
        Controller().Initialize();
        game.Run(1);
    }
    // Reads the server's side at this moment, so it has to be called again after every step that
    // may change the record.
    Json Record() { return Account().records["pass"]; }
    // As a server does that pays them with this reply.
    void BringLeftoversWithThePlan()
    {
        constexpr const char* path = "/services/battlepass/getActivePlan";
        server.Access([&](server::World& world) {
            server::Player& account = *world.players.Find(app::Driver::PlayerId);
            // The ordinary handler runs once to yield a genuine plan. This must come before its
            // removal two lines below.
            const Json plan = world.api.Run(path, account, Json::Object());
            // The coins are booked here and not in the new handler, so the reply merely reports
            // them, and asking for the plan repeatedly doesn't pay them again.
            account.coins += 50'000;
            world.api.Remove(path);
            // The new handler stays for the rest of the test and answers with the same captured
            // plan each time. It works on a copy of it, to which the leftovers are added.
            world.api.Add(path, server::RestApi::Needs::Token, [=](server::Player&, const Json&) {
                return Json(plan).Set("aVCs", 50'000).Set("uPPPs", Json::Array()).Set("pPIAs", plan["iAs"]);
            });
        });
        // Makes the client ask for the plan again, which now brings the leftovers.
        Controller().Initialize();
    }
};

TEST_F(Pass, PrizesAreCollectedOnceAndThePassIsOfferedAfterwards)
{
    // 293 crowns open 23 free prizes: two are collected singly, and CollectAll takes the other 21.
    Start(293);
    ComeBack(0); // The sign-in brings the offers.
    Save("lobby");
    Open();
    game.Run(3);
    Save("ladder");
    const int64_t before = Account().coins;
    game.Click("Step23/Free/Collect");
    game.Click("Step22/Free/Collect"); // while the first prize flies
    game.Run(0.5);
    Save("collected");
    EXPECT_EQ(Record()["free"].Count(), 2U);
    game.Click("Heads/CollectAll");
    game.Wait("BattlePassRewardsPopup");
    EXPECT_EQ(Record()["free"].Count(), 23U);
    ExpectBalancesOfServer();
    Save("rewards-offer");
    game.Click("BattlePassRewardsPopup/CloseButton");
    game.Wait("BattlePassPopupView");
    game.Run(2);
    EXPECT_GT(Account().coins + Account().gems, before);
    Save("again");
    game.Click("Vault/Hint");
    game.Wait("BattlePassCompletedPopup");
    Save("completed-offer");
    game.Click("BattlePassCompletedPopup/Buy");
    game.Click("TestStoreDialog/Buy");
    // The banner goes by itself. It is pictured while it stands, and the test goes on when nothing
    // covers the road any more.
    game.Wait("Unlocked/Banner");
    game.Run(1.2);
    game.Screenshot("celebration");
    game.WaitGone("Unlocked/Banner");
    Save("unlocked");
    // The crowns were earned before the purchase, yet the paid prizes of the steps already reached
    // can be collected at once.
    game.Click("Step23/Paid/Collect");
    game.Run(3);
    Save("owner");
}

TEST_F(Pass, TheGuideEndsWithTheFirstPrizeAndAlsoWhenThatFails)
{
    Start();
    const auto open = [this] {
        // Zero means that the guide hasn't been shown, so the next opening brings it up. The tests
        // for the guide reset it this way before an opening.
        cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
        Open();
    };
    open();
    Save("guide");
    game.IgnoreErrors("BattlePass Server");
    game.IgnoreErrors("HTTP status 500");
    // The fault is meant for the first claim. The same click after the second opening goes
    // through.
    server.Inject({.where = "/services/battlepass/collectStagePrizes", .status = 500});
    game.Click("Step1/Free/Collect");
    game.Click("MessagePopup/OK");
    // The guide has to go although nothing was collected, or the player would be held at a prize
    // that fails.
    game.WaitGone("Guide/Place");
    game.Click("BattlePassPopupView/CloseButton");
    game.WaitGone("BattlePassPopupView");
    game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "too early for an offer";

    open();
    game.Click("Step1/Free/Collect");
    game.WaitGone("Guide/Place");
    game.Run(2);
    Save("first-prize");
    EXPECT_TRUE(game.IsVisible("BattlePassPopupView")); // no offer yet
    // The server's account and the client's balance agree after the failed claim and the
    // successful one.
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
}

TEST_F(Pass, TheGuideShowsTheFirstPrizeHoweverFarThePlayerHasComeAndCanBeLeft)
{
    Start(60);
    // Back and the close button leave the guide and the popup together. A tap on the dimmed area
    // ends just the guide, so that way needs a second click to close the popup.
    const std::function<void()> waysOut[] = {
        [this] { game.Click("BattlePassPopupView/CloseButton"); },
        [this] { game.Key(Key::Back); },
        [this] {
            game.Click("Guide/Dim");
            game.WaitGone("Guide/Place");
            game.Click("BattlePassPopupView/CloseButton");
        },
    };
    for (const auto& leave : waysOut) {
        cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
        Open();
        Save("guide-far");
        // With 60 crowns the player stands further up the road, but the guide must still bring the
        // first step into reach.
        EXPECT_TRUE(game.CanClick("Step1/Free/Collect"));
        leave();
        game.WaitGone("BattlePassPopupView");
        // Whatever follows the closing has to go before the next round, because Open clicks a
        // button in the lobby.
        cardGames::PopupManager::Instance()->RemoveAllPopups(); // an offer
        game.Run(1);
    }
}

TEST_F(Pass, ACancelledPurchaseUnlocksNothingAndBlocksNothing)
{
    Start(12);
    Open();
    game.Click("Heads/Paid/Activate");
    game.Wait("BattlePassActivatePopup");
    Save("activate-offer");
    // Both answers lead back to the activation popup, so the second round can click Buy without
    // opening it again.
    for (const char* answer : {"TestStoreDialog/Cancel", "TestStoreDialog/Decline"}) {
        game.Click("BattlePassActivatePopup/Buy");
        game.Click(answer);
        game.Click("PurchaseFailedPopup/OK");
    }
    // Neither does the purchase of something else.
    game.Run(3);
    const int64_t before = Account().coins;
    // Buys an ordinary package directly from the cashier while the activation popup is still open.
    // A purchase that finishes now must not be taken for the pass.
    cardGames::CashierController::Instance()->BuyPackage("p1", {}, false,
                                                         cardGames::PopupManager::AddMode::ShowAndKeep);
    game.Click("TestStoreDialog/Buy");
    game.Run(3);
    // The expected coins come from the first package under bPe in the store's data, so a change of
    // that data doesn't break the test.
    EXPECT_EQ(Account().coins,
              before + server::CoinsIn(server::ReadData("store.json")["bPe"]["pks"][size_t(0)]["gLt"]));
    EXPECT_EQ(Record()["passes"].Int(), 0);
    game.Click("BattlePassActivatePopup/CloseButton");
    game.Wait("BattlePassPopupView");
    EXPECT_TRUE(game.IsVisible("Heads/Paid/Activate"));
}

TEST_F(Pass, TheVaultFillsAndIsPaidOnceWhenTheSeasonEnds)
{
    Start(420);
    // This comes before SetCrowns, whose Initialize then brings the client the pass together with
    // the crowns.
    server.Change(app::Driver::PlayerId,
                  [](server::Player& account) { account.records["pass"].Set("passes", 1); });
    SetCrowns(430);
    Open();
    Save("vault-empty");
    game.Click("BattlePassPopupView/CloseButton");
    // The vault is counted from 420 crowns. The 430 before were 10 beyond it and are pictured as
    // an empty vault; now it is 487, or 67 beyond.
    SetCrowns(420 + 67);
    Open();
    game.Screenshot("vault-filling");
    game.Run(2);
    Save("vault");

    // 672 - 12 = 660 hours bring a player from the beginning of one season to the pause before the
    // next. The 20 hours further down make it 680, which lies past the 672.
    game.Skip(season - 12 * hour);
    game.WaitGone("BattlePassPopupView");
    game.Click("MessagePopup/OK"); // The player was away for weeks.
    game.Wait("LeftoversPopup/Name", "Season's Road");
    Save("season-end");
    game.Click("LeftoversPopup/Collect");
    game.WaitGone("LeftoversPopup");
    game.Run(3);
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
    // Remembers the balance with the leftovers in it, to show that the next return doesn't pay
    // them a second time.
    const int64_t after = Account().coins;
    ComeBack(20 * hour);
    EXPECT_FALSE(game.IsVisible("LeftoversPopup"));
    EXPECT_EQ(Account().coins, after);
    Open();
    game.Run(1);
    Save("next-season");
    // The 487 crowns must not carry over: the new season begins at its first stage.
    EXPECT_EQ(Controller().Model()->CurrentStage, 1);
}

TEST_F(Pass, TheButtonLeavesWithTheSeason)
{
    Start();
    game.Wait("LeftPanel/BattlePassButton");
    // Ends the season in the client's model alone and raises the event by hand. The button has to
    // follow the event within a second, without a new request.
    Controller().Model()->EndDate = engine::Clock::UnixSeconds();
    Controller().OnData.Raise();
    game.WaitGone("LeftPanel/BattlePassButton", 1);
}

TEST_F(Pass, CrownsOfAMatchShowBesideItsResultsAndLeadOn)
{
    Start(3);
    Join(110);
    Save("table");
    // The same click is made twice: during the game it must do nothing, and beside the results it
    // opens the road.
    game.Click("Strip/BattlePass"); // A running game keeps the screen.
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("BattlePassPopupView"));
    EndMatch(true, 200);
    game.Run(6);
    Save("results");
    game.Click("Strip/BattlePass");
    game.Wait("BattlePassPopupView");
    Save("over-results");
    // Closing the road has to lead back to the results, which the last picture shows.
    game.Click("BattlePassPopupView/CloseButton");
    game.WaitGone("BattlePassPopupView");
    Save("results-again");
}

TEST_F(Pass, AMissionBringsCrownsAndThenShowsTheNewStep)
{
    // Doesn't use Start, because the missions have to be among the features from the first
    // sign-in. The loop for an active season is therefore repeated here.
    StartInLobby({.level = 17, .features = {"pass", "missions"}});
    while (!Controller().IsActive())
        ComeBack(6 * hour);
    Open();
    game.Click("BattlePassPopupView/CloseButton"); // The player has seen it now.
    game.WaitGone("BattlePassPopupView");

    // The client is stopped while the record changes and learns of the change with the sign-in of
    // ComeBack.
    game.Stop();
    server.Change(app::Driver::PlayerId, [](server::Player& account) {
        Json run = account.records["missions"]["daily"];
        // The change works from the inside out: the altered challenge goes back into the mission,
        // the mission into the run, and the run into the record.
        Json mission = run["mission"];
        std::vector<Json> challenges(mission["chs"].begin(), mission["chs"].end());
        // Makes the first challenge ready to collect, so the bar can go from 0/5 to 1/5 with one
        // click.
        challenges[0].Set("cSs", "C");
        account.records["missions"].Set("daily", run.Set("mission", mission.Set("chs", challenges)));
    });
    ComeBack(0);
    game.Click("Footer/Missions");
    game.Wait("DailyMissionPopup/MissionBar", "0/5*");
    Save("missions");
    game.Click("DailyMissionPopup/[Collect]");
    game.Wait("AdHocMissionClaimPopup");
    Save("prize");
    game.WaitGone("AdHocMissionClaimPopup");
    game.Wait("DailyMissionPopup/MissionBar", "1/5*");
    game.Click("DailyMissionPopup/CloseButton");
    // Nobody clicks here: the road opens by itself once the missions are closed, since the prize
    // brought a new step.
    game.Wait("BattlePassPopupView");
    game.Run(3);
    Save("next-step");

    server.Change(app::Driver::PlayerId,
                  [](server::Player& account) { account.records["pass"].Set("passes", 1); });
    // A pass owner with 487 crowns is past the road's end, so the mission bar has to show the
    // vault's coins in place of a stage.
    SetCrowns(420 + 67);
    ComeBack(0);
    game.Click("Footer/Missions");
    game.Wait("MissionBar/Coins");
    Save("vault");
    EXPECT_FALSE(game.IsVisible("MissionBar/Stage"));
}

TEST_F(Pass, TheRoadBeginsAnewAfterATesterHasTakenTheCrowns)
{
    Start(300);
    // The order matters: the road is first shown far along, where step 1 is out of reach, and must
    // not keep that position when the crowns drop to 0.
    for (const int crowns : {300, 0}) {
        SetCrowns(crowns);
        Open();
        EXPECT_EQ(game.CanClick("Step1/Free/Collect"), crowns == 0);
        game.Click("BattlePassPopupView/CloseButton");
        game.Run(1);
        cardGames::PopupManager::Instance()->RemoveAllPopups(); // an offer
        game.Run(1);
    }
}

TEST_F(Pass, IsNotIntroducedToAPlayerWhoHasOpenedIt)
{
    StartInLobby({.level = 20, .seesIntroductions = true, .features = {"pass", "bingo"}});
    // The bingo introduction comes first. While it stands, the one for the pass still lies ahead
    // and must be dropped once the player opens the road himself.
    game.Wait("BingoLobbyFTUE");
    game.Key(Key::Back);
    game.Click("LeftPanel/BattlePassButton");
    game.Wait("BattlePassPopupView");
    game.Run(2);
    cardGames::PopupManager::Instance()->RemoveAllPopups();
    game.WaitGone("BattlePassPopupView");
    // Five seconds give a wrongly kept introduction the time to appear.
    game.Run(5);
    EXPECT_FALSE(game.IsVisible("GamePassLobbyFTUE"));
}

TEST_F(Pass, TheGuideWaitsForAnOpeningThatSucceeds)
{
    Start();
    cardGames::ServerPlayerStateController::Instance()->Set("GamePass_FTUE_Shown", 0);
    game.IgnoreErrors("BattlePass Server");
    game.IgnoreErrors("HTTP status 500");
    // The first opening fails while loading the progress. It must not use up the guide, which the
    // second opening still has to show.
    FailRequest("battlepass", "getUserPlanProgress");
    game.Click("LeftPanel/BattlePassButton");
    game.Click("MessagePopup/OK");
    Open();
    EXPECT_TRUE(game.IsVisible("Guide/Place"));
}

TEST_F(Pass, AClaimWithoutAnAnswerIsPaidOnce)
{
    Start(12);
    game.IgnoreErrors("BattlePass Server");
    game.IgnoreErrors("collectStagePrizes");
    Open();
    // The server pays the claim and then its answer is lost. Five times covers the repeats of the
    // request too, which must not pay again.
    server.Inject({.where = "/services/battlepass/collectStagePrizes", .times = 5, .cutAfter = true});
    const int64_t before = Account().coins;
    game.DoubleClick("Step1/Free/Collect");
    game.Click("MessagePopup/OK");
    game.WaitGone("Step1/Free/Collect");
    // The prize is read from the first step of the pass data and must have been added exactly
    // once, despite the double click.
    const int64_t prize = server::CoinsIn(server::ReadData("pass.json")["steps"][size_t(0)]["free"]);
    EXPECT_EQ(Account().coins, before + prize);
    game.Click("BattlePassPopupView/CloseButton");
    // The client never got an answer to its claim, so its balance may catch up a little later than
    // the server's.
    game.WaitUntil([&] { return cardGames::SignedInPlayer()->GetCoins() == before + prize; }, "the prize");
}

TEST_F(Pass, ABoughtPassIsNotSoldAgainWhenTheProgressIsLost)
{
    Start(12);
    game.IgnoreErrors("BattlePass Server");
    game.IgnoreErrors("HTTP status 500");
    Open();
    game.Click("Heads/Paid/Activate");
    game.Click("BattlePassActivatePopup/Buy");
    // Set after the store dialog has been asked for, so that the fault hits the progress loaded
    // after the purchase and not an earlier request.
    FailRequest("battlepass", "getUserPlanProgress");
    game.Click("TestStoreDialog/Buy");
    game.WaitGone("BattlePassActivatePopup");
    // The client has to unlock the paid prizes from the purchase alone, as no progress arrives to
    // confirm it.
    game.Wait("Step1/Paid/Collect");
    EXPECT_FALSE(game.IsVisible("Heads/Paid/Activate"));
}

TEST_F(Pass, LeftoversReachTheHeaderWhenAnotherPopupRemovesTheirChest)
{
    Start(30);
    BringLeftoversWithThePlan();
    game.Wait("PassEndedPopup/Logo");
    Save("chest");
    // While the chest stands, its coins are held back from the header. If the popup is removed
    // instead of collected, the hold must still be released, or the header would stay too low.
    EXPECT_GT(foundation::BalanceHold::AllCoins(), 0);
    cardGames::PopupManager::Instance()->RemoveAllPopups();
    game.WaitGone("PassEndedPopup");
    game.Run(1);
    EXPECT_EQ(foundation::BalanceHold::AllCoins(), 0);
}

TEST_F(Pass, LeavingDuringAClaimLosesNothing)
{
    Start(12);
    Open();
    // The answer takes 10 seconds and the popup is closed after half a second. The 12 seconds
    // further down outlast it, so the claim ends without its screen.
    server.Inject({.where = "/services/battlepass/collectStagePrizes", .delay = 10s});
    game.Click("Step1/Free/Collect");
    game.Run(0.5);
    game.Click("BattlePassPopupView/CloseButton");
    game.WaitGone("BattlePassPopupView");
    game.Run(12);
    EXPECT_EQ(Account().coins, cardGames::SignedInPlayer()->GetCoins());
    // The claim that was under way is recorded once, and the client has received its coins too.
    EXPECT_EQ(Record()["free"].Count(), 1U);
}

}
