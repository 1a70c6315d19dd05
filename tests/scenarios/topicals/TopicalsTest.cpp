// The harvest event, from its introduction to the quests that follow it.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/rewards/Balances.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "foundation/Wording.h"
#include "rummy/topicals/NewTopicalsController.h"

#include <regex>

namespace {

using cardGames::ServerPlayerStateController;
using engine::data::Json;
using rummy::NewTopicalsController;

constexpr int countingTable = 420; // to 50 points, buy-in 2,500
constexpr int otherTable = 7;      // its buy-in is too low
constexpr int starsTable = 321;
constexpr double toMonday = 60 * 3600; // from the time at which a scenario starts
constexpr double length = 84 * 3600;
constexpr const char* popup = "RummyTopicalsPopupV2";

// Tests reach their starting point in three ways: Start for a running event, the two StartBefore
// helpers for an account that has opened chests 0 to 3, and StartInLobby alone when the event has
// yet to begin. Where the client must find a changed record on its return, the change is made
// inside ComeBackAfter.
class Topicals : public MatchScenario {
protected:
    // Skips 61 hours before the sign-in, so the event is an hour old when the lobby opens, then
    // waits for its art. Level, tester flag and features are overwritten; the caller's other
    // fields, such as coins or settings, stay.
    void Start(app::Setup setup = {})
    {
        setup.level = 21;
        setup.isTester = true;
        setup.features = {"topicals", "quests"};
        m_game.Skip(toMonday + 3600);
        StartInLobby(setup);
        // Without this wait a test could go on before the sprite is loaded, and the icon test
        // could pass by comparing two empty results.
        const auto hasArt = [] {
            return bool(NewTopicalsController::Instance()->GetLoadedTopicalSprite("LowResolutionIcon"));
        };
        m_game.WaitUntil(hasArt, "the event's art");
    }
    static int64_t PrizeOf(size_t chest)
    {
        return server::CoinsIn(server::ReadData("topicals.json")["offers"][size_t(0)]["prizes"][chest]);
    }
    void SetPoints(int points)
    {
        m_server.Change(app::Driver::playerId,
                        [=](server::Player& account) { account.records["topical"].Set("points", points); });
    }
    // It needs 300 points.
    void StartBeforeTheLastChest(int points)
    {
        // Chests 0 to 3 of bar 1 are collected, so the next one is at stake: with 299 points it is
        // still closed, with 300 it waits.
        Start();
        ComeBackAfter(0, [&] {
            SetPoints(points);
            ChangeRecord("topical", [](Json& record) {
                record.Set("bar", 1).Set("collected", Json::Array({0, 1, 2, 3}));
            });
        });
    }
    // Its chest for 8,000 coins waits.
    void StartBeforeTheNextBar()
    {
        // A known balance lets the tests check exact sums after a buy-in and a prize.
        Start({.coins = 100'000});
        ComeBackAfter(0, [this] {
            SetPoints(75);
            ChangeRecord("topical", [](Json& record) { record.Set("collected", Json::Array({0, 1, 2, 3})); });
        });
        OpenEvent();
    }
    void OpenEvent()
    {
        m_game.Click("Buttons/Topical");
        m_game.Wait(popup);
    }
};

TEST_F(Topicals, IsIntroducedAndGivesTheFirstChestForFreeOnce)
{
    Start({.seesIntroductions = true});
    m_game.Wait("TopicalLobbyFTUE", 10);
    Save("introduction");
    m_game.Click("TopicalLobbyFTUE/Bubble");
    m_game.Wait(popup);
    // Read before the claim: chest 0 is claimed by the click and again by the direct call, yet the
    // balance may rise by one prize.
    const int64_t before = Account().coins;
    Save("popup", 2);
    m_game.Click("Introduction/Bubble");
    m_game.WaitGone("Introduction");
    m_game.Click("Chest/Collect");
    NewTopicalsController::Instance()->ClaimTopicalReward(0); // a second tap
    m_game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(0)) + "*");
    Save("prize");
    m_game.Click("TopicalRewardOverlay/Collect");
    m_game.WaitGone("TopicalRewardOverlay");
    EXPECT_EQ(Account().coins, before + PrizeOf(0));
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + PrizeOf(0)), 5);
    m_game.Wait("Score/Text", engine::data::Format("0/{0}", server::SheavesForTheSecondChest()));

    m_game.Click("RummyTopicalsPopupV2/CloseButton");
    OpenEvent();
    EXPECT_FALSE(m_game.IsVisible("Introduction"));
    m_game.Click("First/Play");
    m_game.Wait("TopicalPanel", 60);
    Save("cloth", 4);
}

// The offers that came with the sign-in name no tables yet.
TEST_F(Topicals, OffersItsTablesAlsoWhenItBeginsInAnOpenLobby)
{
    // Not Start, because the event has to begin while the lobby is open: the return lands 60
    // seconds before it.
    StartInLobby({.level = 21, .features = {"topicals", "quests"}});
    ComeBackAfter(toMonday - 60);
    ServerPlayerStateController::Instance()->Set("Topical_FTUE_Shown", 1); // by the lobby's introduction
    // Opens and closes the popup and returns whether it offered tables. The introduction has to
    // appear exactly when they do, so both are compared on each call.
    const auto open = [this] {
        m_game.Run(2);
        OpenEvent();
        m_game.Run(1);
        const bool areTablesShown = m_game.IsVisible("Tables/First/Play");
        EXPECT_EQ(m_game.IsVisible("Introduction"), areTablesShown) << "It points at them.";
        m_game.Click("RummyTopicalsPopupV2/CloseButton");
        m_game.WaitGone(popup);
        return areTablesShown;
    };
    // With these requests failing, the event begins but its tables can't arrive: the first open()
    // must find neither tables nor introduction. After ClearFaults, a fresh InitializeTopical has
    // to bring them without a restart.
    m_server.Inject({.where = "/api/ims", .times = 9, .status = 503});
    m_game.Wait("Buttons/Topical", 90);
    EXPECT_FALSE(open());
    m_server.ClearFaults();
    NewTopicalsController::Instance()->InitializeTopical();
    EXPECT_TRUE(open());
}

TEST_F(Topicals, TheChestsCanStandAtTheirPoints)
{
    Start({.settings = {{"topical_static_progress_bar", false}}});
    OpenEvent();
    Save("points");
    m_game.Click("Chest/Collect");
    m_game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(0)) + "*");
}

TEST_F(Topicals, AVoucherIsShownAtTheTableThatItPays)
{
    Start();
    ComeBackAfter(0, [this] {
        m_server.Grant(app::Driver::playerId,
                       server::Json::Parse(R"([{"gTe": "V", "vae": 500, "quy": 2, "tLt": 604800}])"));
    });
    OpenEvent();
    m_game.Wait("Tables/First/VoucherView");
    // The path names no table, so it counts the views below all of them: two vouchers are granted,
    // but one table is marked.
    EXPECT_EQ(m_game.Count("Tables/VoucherView"), 1);
    Save("voucher");
}

TEST_F(Topicals, MarksTheTablesThatCount)
{
    Start();
    m_game.Wait("Buttons/Topical/Badge", "1");
    m_game.Click("NextRoom");
    m_game.Wait("Badges/Topical", "×1");
    Save("marks", 2);
}

TEST_F(Topicals, PromisesNothingMoreAfterTheLastChest)
{
    StartBeforeTheLastChest(299);
    m_game.Click("NextRoom");
    m_game.Wait("Badges/Topical");
    SetPoints(300);
    OpenEvent();
    // The popup may still stand at 299 points; this brings the progress up to date, so that the
    // chest can be collected.
    NewTopicalsController::Instance()->UpdateTopicalProgress();
    m_game.Click("Chest/Collect");
    m_game.Click("TopicalRewardOverlay/Collect");
    m_game.Wait("AllDone");
    m_game.Click("RummyTopicalsPopupV2/CloseButton");
    m_game.WaitGone(popup);
    EXPECT_EQ(m_game.Count("Badges/Topical"), 0);
}

TEST_F(Topicals, OffersNoTableWhileOnlyTheLastChestWaits)
{
    // The 300 points are there, so no table has to be offered, but the chest is not yet collected,
    // so the closing text would come too early.
    StartBeforeTheLastChest(300);
    OpenEvent();
    m_game.Wait("Chest/Collect");
    EXPECT_FALSE(m_game.IsVisible("First/Play") || m_game.IsVisible("HowTo") || m_game.IsVisible("AllDone"));
}

TEST_F(Topicals, ItsIconStandsForItsPointsAmongGoods)
{
    Start();
    const auto art = cardGames::TopicalArt::Instance();
    ASSERT_TRUE(art);
    EXPECT_EQ(art->GetTopicalIcon(),
              NewTopicalsController::Instance()->GetLoadedTopicalSprite("LowResolutionIcon"));
}

TEST_F(Topicals, ShowsEachAwardOnceAndLeavesNothingForTheNextMatch)
{
    Start();
    Join(countingTable);
    m_game.WaitGone("TopicalPanel/Tooltip/Panel", 7); // It opens by itself at first.
    m_game.Click("TopicalPanel");
    m_game.Wait("TopicalPanel/Tooltip/Panel", "Opponent picks up");
    Save("tooltip");
    m_game.WaitGone("TopicalPanel/Tooltip/Panel", 7);

    const auto topicals = NewTopicalsController::Instance();
    topicals->InGameEventCompleted({3, 3, 3}, 3);
    topicals->InGameEventCompleted({4, 6, 9}, 9);
    m_game.Wait("TopicalPanel/Award", "+3");
    Save("award", 0.5);
    m_game.Wait("TopicalPanel/Award", "+6");
    m_game.WaitGone("TopicalPanel/Award");
    m_game.Wait("TopicalPanel/Count", engine::data::Format("9/{0}", server::SheavesForTheSecondChest()));
    topicals->InGameEventCompleted({0, 1, 10}, 10); // Points without an event hold up none.
    constexpr int none = cardGames::TopicalAward::none;
    // Neither points nor a total come with this award. It must still read +3, as event 3 did
    // above, and leave Count at 10, which is 9 + 1.
    topicals->InGameEventCompleted({3, none, none}, 10);
    m_game.Wait("TopicalPanel/Award", "+3");
    m_game.WaitGone("TopicalPanel/Award");
    m_game.Wait("TopicalPanel/Count", engine::data::Format("10/{0}", server::SheavesForTheSecondChest()), 2);

    // The match ends right after these awards, and the next one runs 3 seconds to show that none
    // of them is left over.
    topicals->InGameEventCompleted({3, 3, 12}, 12);
    topicals->InGameEventCompleted({4, 6, 18}, 18);
    EndMatch(true, 60);
    BackToLobby();
    Join(countingTable);
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("TopicalPanel/Award"));
    EndMatch(true, 60);
    BackToLobby();
    Join(otherTable);
    EXPECT_FALSE(m_game.IsVisible("TopicalPanel"));
}

TEST_F(Topicals, TheStarsBringTheirPointsInTheResults)
{
    Start();
    SetPoints(15);
    Join(starsTable);
    EndMatch(true, 60);
    m_game.Wait("TopicalPanel/Award", "Each star", 30);
    Save("stars", 0.5);
    m_game.WaitGone("TopicalPanel/Award");
    WaitForControl();
    m_game.Wait("TopicalPanel/Badge", "2");
    Save("results");
    m_game.Click("TopicalPanel");
    m_game.Wait(popup);
    m_game.Click("Chest[0]/Collect");
    m_game.Click("TopicalRewardOverlay/Collect");
    m_game.WaitGone("TopicalRewardOverlay");
    m_game.Click("RummyTopicalsPopupV2/CloseButton");
    m_game.WaitGone(popup);
    // Collecting one of two chests has to bring the badge from 2 to 1 at the table, and later in
    // the lobby.
    m_game.Wait("TopicalPanel/Badge", "1", 5);
    BackToLobby();
    m_game.Wait("Buttons/Topical/Badge", "1");
}

TEST_F(Topicals, ShowTheirPanelAgainAfterARestart)
{
    Start();
    Join(countingTable);
    m_game.Wait("TopicalPanel");
    m_server.SetDistances({.second = std::chrono::milliseconds(2500)}); // The return doesn't wait for it.
    // The kill comes in mid-match, so the panel has to be built anew on the return to the table.
    m_game.Restart(Exit::Kill);
    m_player.WaitForTurn();
    m_game.Wait("TopicalPanel");
}

TEST_F(Topicals, CanEndDuringAMatch)
{
    Start();
    // 3,600 seconds of the event are gone after Start, so 302,400 - 3,660 = 298,740 more leave 60.
    ComeBackAfter(length - 3600 - 60);
    Join(countingTable);
    const auto hasEnded = [] { return !NewTopicalsController::Instance()->CurrentlyActiveTopical(); };
    ASSERT_FALSE(hasEnded());
    m_game.Run(60);
    EXPECT_FALSE(hasEnded()) << "The server lets it last as long as the match.";
    // The planned end has passed without effect during the match; now failed answers about the
    // active plans have to end the event for the client.
    m_server.Inject({.where = "/services/topicalactivity/getActivePlans",
                     .times = 9,
                     .reply = R"({"getActivePlans": {"sts": "F", "eNr": 1}})"});
    m_game.WaitUntil(hasEnded, "the end of the event", 600);
    m_server.SendToAll("PB{1,1,3,3,20,3,1,1,3}"); // an award that was on its way
    m_game.Run(1);
    EndMatch(true, 60);
    BackToLobby();
}

TEST_F(Topicals, AFailedClaimTellsThePlayerAndAllowsTheNextOne)
{
    Start();
    SetPoints(25);
    OpenEvent();
    m_game.IgnoreErrors("Failed to claim prize");
    // Chest 0 is gone on the server while the open popup still offers it. That claim must fail
    // without a message, unlike the refused one below.
    m_server.Change(app::Driver::playerId, [](server::Player& account) { // on another device
        account.records["topical"].Set("collected", Json::Array({0}));
    });
    m_game.Click("Chest/Collect");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("Message"));
    // This refusal is meant for the second click; the third must get through to the server and
    // open chest 1.
    m_server.Inject({.where = "/services/topicalactivity/collectStagePrizes",
                     .reply = R"({"collectStagePrizes":{"sts":"F","eNr":1}})"});
    m_game.Click("Chest/Collect");
    m_game.Wait("Message", "The chest did not open*");
    m_game.Click("[OK]");
    m_game.WaitGone("Message");
    m_game.Click("Chest/Collect");
    m_game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(1)) + "*");
}

TEST_F(Topicals, AChestWithoutAPrizeOpensNothing)
{
    Start();
    // Empties the list in the server's own answer: "sPs":[{"a":1}] becomes "sPs":[]. The pattern
    // ends at the first closing bracket.
    const auto clear = [](const std::string& reply) {
        return std::regex_replace(reply, std::regex(R"lit("sPs":\[[^\]]*\])lit"), R"("sPs":[])");
    };
    m_server.Inject({.where = "/services/topicalactivity/collectStagePrizes", .change = clear});
    OpenEvent();
    m_game.Click("Chest/Collect");
    // The chest has to go although nothing came with it: no overlay opens, and the popup can still
    // lead to a table.
    m_game.WaitGone("Chest/Collect");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("TopicalRewardOverlay"));
    m_game.Click("First/Play");
    m_game.Wait("TopicalPanel", 60);
}

TEST_F(Topicals, AChestThatOpensLateIsPaidOnceAndDoesNotCoverTheCards)
{
    constexpr size_t chestWithGems = 2;
    Start({.coins = 100'000});
    ComeBackAfter(0, [this] { SetPoints(40); });
    const auto press = [this] {
        OpenEvent();
        m_game.Click("Bar/Chest[1,500]/Collect");
        m_game.Click("RummyTopicalsPopupV2/CloseButton");
        m_game.WaitGone(popup);
    };
    // Both claims may be answered late, so the second press comes while the first is still open,
    // and the prize arrives after the popup has closed.
    m_server.Inject({.where = "/services/topicalactivity/collectStagePrizes",
                     .times = 2,
                     .delay = std::chrono::seconds(12)});
    press();
    press();
    Join(countingTable);
    m_game.Run(12);
    // One buy-in and one prize: 100,000 - 2,500 + 1,500 = 99,000, not 100,500 as a second payment
    // would give.
    EXPECT_EQ(Account().coins, 100'000 - 2500 + PrizeOf(chestWithGems));
    EXPECT_FALSE(m_game.IsVisible("TopicalRewardOverlay"));
    ExpectBalancesOfServer();
}

TEST_F(Topicals, TheNextBarDoesNotCoverTheCards)
{
    StartBeforeTheNextBar();
    m_server.Inject(
        {.where = "/services/topicalactivity/collectStagePrizes", .delay = std::chrono::seconds(12)});
    m_game.Click("Bar/Chest[8,000]/Collect");
    m_game.Click("RummyTopicalsPopupV2/CloseButton");
    m_game.WaitGone(popup);
    Join(countingTable);
    m_game.Run(12);
    // 100,000 - 2,500 + 8,000 = 105,500: the prize is booked, while the popup with the next bar
    // must stay away from the match.
    EXPECT_EQ(Account().coins, 100'000 - 2500 + PrizeOf(4));
    EXPECT_FALSE(m_game.IsVisible(popup));
}

TEST_F(Topicals, TheNextBarIsNotShownAgainAfterThePopup)
{
    StartBeforeTheNextBar();
    m_server.Inject({.where = "/services/topicalactivity/getUserPlanProgress",
                     .delay = std::chrono::seconds(4)}); // The prize is taken before.
    m_game.Click("Bar/Chest[8,000]/Collect");
    m_game.Click("TopicalRewardOverlay/Collect");
    // The next bar has come: 5 of the 75 points already count toward its 40.
    m_game.Wait("Score/Text", "5/40");
    m_game.Click("RummyTopicalsPopupV2/CloseButton");
    m_game.WaitGone(popup);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible(popup));
}

TEST_F(Topicals, PointsComeAsGoodsToo)
{
    Start();
    const Json goods = Json::Parse(R"([{"gTe": "PH", "quy": 25}])");
    m_server.Grant(app::Driver::playerId, goods);
    // The grant changes the server alone; the client gets the same 25 points here and must raise
    // its badge without a restart.
    common::IMSGoodsList hearts;
    hearts.topicalHearts.push_back(25);
    cardGames::Balances::AddGoods(hearts);
    m_game.Wait("Buttons/Topical/Badge", "2");
}

TEST_F(Topicals, TakesTurnsWithTheQuestsWithoutARestart)
{
    StartInLobby({.level = 21, .features = {"topicals", "quests"}});
    // The clock has not been moved before, so 60 seconds remain and the run below crosses the
    // beginning of the event.
    ComeBackAfter(toMonday - 60);
    m_game.Wait("Buttons/Quest");
    EXPECT_FALSE(m_game.IsVisible("Buttons/Topical"));
    m_game.Run(60);
    m_game.Wait("Buttons/Topical", 10);
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Quest"));

    // Fewer than 120 seconds are left after this, so the event ends while the popup is open; the
    // quests' button has to return once the message is confirmed.
    ComeBackAfter(length - 120);
    OpenEvent();
    m_game.Wait("Message", "New chests come*", 120);
    Save("ended");
    m_game.Click("[OK]");
    m_game.WaitGone(popup);
    m_game.Wait("Buttons/Quest", 10);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Topical"));
}

}
