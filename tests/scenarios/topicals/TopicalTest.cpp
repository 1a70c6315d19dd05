// The harvest event, from its introduction to the quests that follow it.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/rewards/Balances.h"
#include "foundation/Wording.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace {

using engine::data::Json;
using rummy::NewTopicalsController;

constexpr int countingTable = 420; // to 50 points, buy-in 2,500
constexpr int otherTable = 7;      // its buy-in is too low
constexpr int starsTable = 321;
constexpr double toMonday = 60 * 3600; // from the time at which a scenario starts
// 302,400 seconds; tests subtract what has already passed since the start to land shortly before
// the end.
constexpr double length = 84 * 3600;
constexpr const char* popup = "RummyTopicalsPopupV2";

// The tests share one clock: a test calls Start, or StartInLobby when the event must not run yet,
// and moves on with ComeBackAfter. SetPoints changes the server's account alone, so the client has
// to learn of it from a later answer.
class Topical : public MatchScenario {
protected:
    // Skips 61 hours before the sign-in, so the event is already an hour old when the lobby opens.
    // Level, tester flag and features are overwritten whatever the caller passes; its other
    // fields, such as settings, stay.
    void Start(app::Setup setup = {})
    {
        setup.level = 21;
        setup.isTester = true;
        setup.features = {"topical", "quests"};
        game.Skip(toMonday + 3600);
        StartInLobby(setup);
    }
    static int64_t PrizeOf(size_t chest)
    {
        // A bare 0 would also convert to a null pointer, hence the size_t for the index of the
        // first offer.
        return server::CoinsIn(server::ReadData("topical.json")["offers"][size_t(0)]["prizes"][chest]);
    }
    void SetPoints(int points)
    {
        server.Change(app::Driver::PlayerId,
                      [=](server::Player& account) { account.records["topical"].Set("points", points); });
    }
    void OpenEvent()
    {
        game.Click("Buttons/Topical");
        game.Wait(popup);
    }
};

TEST_F(Topical, IsIntroducedAndGivesTheFirstChestForFreeOnce)
{
    Start({.seesIntroductions = true});
    game.Wait("TopicalLobbyFTUE", 10);
    Save("introduction");
    game.Click("TopicalLobbyFTUE/Bubble");
    game.Wait(popup);
    // Read before the claim, since the sum below must show one prize although the chest is claimed
    // twice.
    const int64_t before = Account().coins;
    Save("popup", 2);
    game.Click("Introduction/Bubble");
    game.WaitGone("Introduction");
    game.Click("Chest/Collect");
    NewTopicalsController::Instance()->ClaimTopicalReward(0); // a second tap
    game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(0)) + "*");
    Save("prize");
    game.Click("TopicalRewardOverlay/Collect");
    game.WaitGone("TopicalRewardOverlay");
    EXPECT_EQ(Account().coins, before + PrizeOf(0));
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + PrizeOf(0)), 5);
    game.Wait("Score/Text", engine::data::Format("0/{0}", server::SheavesForTheSecondChest()));

    game.Click("RummyTopicalsPopupV2/CloseButton");
    OpenEvent();
    EXPECT_FALSE(game.IsVisible("Introduction"));
    game.Click("First/Play");
    game.Wait("TopicalPanel", 60);
    Save("cloth", 4);
}

TEST_F(Topical, TheChestsCanStandAtTheirPoints)
{
    Start({.settings = {{"topical_static_progress_bar", false}}});
    OpenEvent();
    Save("points");
    game.Click("Chest/Collect");
    game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(0)) + "*");
}

TEST_F(Topical, MarksTheTablesThatCount)
{
    Start();
    // The first chest costs no points, so one chest waits for a new account.
    game.Wait("Buttons/Topical/Badge", "1");
    game.Click("NextRoom");
    game.Wait("Badges/Topical", "×1");
    Save("marks", 2);
}

TEST_F(Topical, ShowsEachAwardOnceAndLeavesNothingForTheNextMatch)
{
    Start();
    Join(countingTable);
    game.WaitGone("TopicalPanel/Tooltip/Panel", 7); // It opens by itself at first.
    game.Click("TopicalPanel");
    game.Wait("TopicalPanel/Tooltip/Panel", "Your discard is taken");
    Save("tooltip");
    game.WaitGone("TopicalPanel/Tooltip/Panel", 7);

    const auto topicals = NewTopicalsController::Instance();
    // The last number is the new total: 3, then 3 + 6 = 9, which Count shows once both awards have
    // played in turn.
    topicals->InGameEventCompleted({3, 3, 3}, 3);
    topicals->InGameEventCompleted({4, 6, 9}, 9);
    game.Wait("TopicalPanel/Award", "+3");
    Save("award", 0.5);
    game.Wait("TopicalPanel/Award", "+6");
    game.WaitGone("TopicalPanel/Award");
    game.Wait("TopicalPanel/Count", engine::data::Format("9/{0}", server::SheavesForTheSecondChest()));
    // Without points of its own, the award still has to read +3, as event 3 did above; the total
    // stays 9.
    topicals->InGameEventCompleted({3, cardGames::TopicalAward::none, 9}, 9);
    game.Wait("TopicalPanel/Award", "+3");
    game.WaitGone("TopicalPanel/Award");

    // The match ends right after these two, so the next one must not play what is left of them.
    topicals->InGameEventCompleted({3, 3, 12}, 12);
    topicals->InGameEventCompleted({4, 6, 18}, 18);
    EndMatch(true, 60);
    BackToLobby();
    Join(countingTable);
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("TopicalPanel/Award"));
    EndMatch(true, 60);
    BackToLobby();
    Join(otherTable);
    EXPECT_FALSE(game.IsVisible("TopicalPanel"));
}

TEST_F(Topical, TheStarsBringTheirPointsInTheResults)
{
    Start();
    SetPoints(15);
    Join(starsTable);
    EndMatch(true, 60);
    game.Wait("TopicalPanel/Award", "Stars", 30);
    Save("stars", 0.5);
    game.WaitGone("TopicalPanel/Award");
    WaitForControl();
    // Two chests: the free one, and the second, for which the 15 points and those of the stars
    // count.
    game.Wait("TopicalPanel/Badge", "2");
    Save("results");
    game.Click("TopicalPanel");
    game.Wait(popup);
    game.Click("RummyTopicalsPopupV2/CloseButton");
    game.WaitGone(popup);
    BackToLobby();
    game.Wait("Buttons/Topical/Badge", "2");
}

TEST_F(Topical, CanEndDuringAMatch)
{
    Start();
    // Start stands 3,600 seconds into the event, so 302,400 - 3,660 = 298,740 seconds later 60 are
    // left for joining the table.
    ComeBackAfter(length - 3600 - 60);
    Join(countingTable);
    const auto hasEnded = [] { return !NewTopicalsController::Instance()->CurrentlyActiveTopical(); };
    ASSERT_FALSE(hasEnded());
    game.WaitUntil(hasEnded, "the end of the event", 60);
    // Arrives when no event is active, and the match must still reach its results.
    server.SendToAll("PB{1,1,3,3,20,3,1,1,3}"); // an award that was on its way
    game.Run(1);
    EndMatch(true, 60);
    BackToLobby();
}

TEST_F(Topical, AFailedClaimTellsThePlayerAndAllowsTheNextOne)
{
    Start();
    SetPoints(25);
    OpenEvent();
    // Changed after the popup has opened, so the client still offers chest 0 and its claim fails;
    // the next click has to take chest 1.
    server.Change(app::Driver::PlayerId, [](server::Player& account) { // on another device
        account.records["topical"].Set("collected", Json::Array({0}));
    });
    game.ExpectError("Failed to claim prize");
    game.Click("Chest/Collect");
    game.Wait("Message", "The chest did not open*");
    game.Click("[OK]");
    game.Click("Chest/Collect");
    game.Wait("TopicalRewardOverlay", "*" + common::wording::Amount(PrizeOf(1)) + "*");
}

TEST_F(Topical, PointsComeAsGoodsToo)
{
    Start();
    const Json goods = Json::Parse(R"([{"gTe": "PH", "quy": 25}])");
    server.Grant(app::Driver::PlayerId, goods);
    common::IMSGoodsList hearts;
    hearts.m_topicalHearts.push_back(25);
    cardGames::Balances::AddGoods(hearts);
    game.Wait("Buttons/Topical/Badge", "2");
}

TEST_F(Topical, TakesTurnsWithTheQuestsWithoutARestart)
{
    StartInLobby({.level = 21, .features = {"topical", "quests"}});
    // No Start here: the clock has not been moved, so this return lands 60 seconds before the
    // event and the run below crosses its beginning.
    ComeBackAfter(toMonday - 60);
    game.Wait("Buttons/Quest");
    EXPECT_FALSE(game.IsVisible("Buttons/Topical"));
    game.Run(60);
    game.Wait("Buttons/Topical", 10);
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("Buttons/Quest"));

    // Fewer than 120 seconds of the event are left after this, so it ends while the popup is open.
    ComeBackAfter(length - 120);
    OpenEvent();
    game.Wait("Message", "New chests come*", 120);
    Save("ended");
    game.Click("[OK]");
    game.WaitGone(popup);
    game.Wait("Buttons/Quest", 10);
    EXPECT_FALSE(game.IsVisible("Buttons/Topical"));
}

}
