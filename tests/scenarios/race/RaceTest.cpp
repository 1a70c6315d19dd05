// The fell race, from the lobby's shelf to the prize.
#include "support/ChangedAnswer.h"
#include "support/LeaveOut.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "engine/scene/Scene.h"
#include "foundation/TestTools.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/race/RummyRaceController.h"

#include <regex>

using namespace std::chrono_literals;
using rummy::RummyRaceController;

namespace {

constexpr const char* button = "Buttons/Race";
constexpr int bigTable = 310;   // counts for the race
constexpr int smallTable = 110; // doesn't
constexpr int playerId = app::Driver::playerId;

// Tests alter the race record on the local server and then usually call GetRacePlan, because the
// client shows a change only after an answer has brought it. Expected prizes and goals come from
// the data file.
class Race : public MatchScenario {
protected:
    // The fault policy is set before the client starts, so it already applies to the first
    // answers. Tests that call StartInLobby themselves run without it.
    void Start(int level = 10)
    {
        m_server.SetFaultPolicy(LeaveOutDefaults);
        StartInLobby({.level = level, .isTester = true, .features = {"race"}});
    }
    int64_t UnixTime() const { return engine::Clock::UnixSeconds(); }
    // Needs a lobby in which the race can be joined, and leaves the lobby in front with the race
    // running. The introduction has to be confirmed before the popup can be closed.
    void JoinFromTheShelf()
    {
        m_game.Wait("Buttons/Race/State/Join");
        m_game.Click(button);
        m_game.Click("Introduction/Panel/OK");
        m_game.Click("RacePopup/CloseButton");
        m_game.WaitGone("RacePopup");
    }
    // Sets a single key of the server's record. The client still holds its old state afterwards,
    // so a test that needs the change at once asks for the plan or the progress.
    void ChangeRace(const std::string& key, const engine::data::Json& value)
    {
        m_server.Change(playerId, [&](server::Player& account) { account.records["race"].Set(key, value); });
    }
    // Gives every rival the same value by copying the list, changing each copy and writing the
    // whole list back. With a balance of 4 for all of them, a player with 3 wins drops to fifth
    // place.
    void ChangeRivals(const std::string& key, const engine::data::Json& value)
    {
        engine::data::Json rivals = engine::data::Json::Array();
        for (engine::data::Json rival : Account().records["race"]["rivals"])
            rivals.Add(rival.Set(key, value));
        ChangeRace("rivals", rivals);
    }
    // Lets the next race begin now rather than on the following day.
    void OpenNextRace()
    {
        // A time of 0 has passed for any clock, so the server may offer a race at once. The button
        // changes only when the plan has been asked for again.
        ChangeRace("next", 0);
        RummyRaceController::Instance()->GetRacePlan();
        m_game.Wait("Buttons/Race/State/Join");
    }
    void LoseWhileAway()
    {
        Start();
        JoinFromTheShelf();
        // The record changes while the client is away, so the next login already meets a finished
        // race. It ran from 48 to 24 hours ago, and each rival has 3 wins against none of the
        // player.
        ComeBackAfter(0, [this] {
            ChangeRivals("balance", 3);
            ChangeRace("start", UnixTime() - 2 * 24 * 3600);
            ChangeRace("end", UnixTime() - 24 * 3600);
        });
    }
    // Stops at the results. A test that needs the lobby's buttons afterwards must call BackToLobby
    // first.
    void Win(int table)
    {
        Join(table);
        EndMatch();
    }

    // Places count from 0, so PrizeOf(1) is the second prize. Only the coins of a prize are
    // counted, to be added to a balance.
    int64_t PrizeOf(size_t place) const { return server::CoinsIn(m_data["offers"][0]["prizes"][place]); }

    const engine::data::Json m_data = server::ReadData("race.json");
    // Must stay below m_data, since members are initialised in the order of their declaration and
    // this one reads the other.
    const int m_winsToReach = m_data["winsToReach"].Int();
};

TEST_F(Race, TheNextOneStaysIfItBeginsBeforeTheResultOfTheLastIsKnown)
{
    const auto race = [] { return RummyRaceController::Instance(); };
    Start();
    JoinFromTheShelf();
    ChangeRace("end", UnixTime() + 5);
    race()->GetRacePlan();
    m_game.WaitUntil([&] { return race()->Status() == features::race::RaceStatus::Completed; }, "the end");
    // The whole record is replaced, not just one key, so that no trace of the old race is left on
    // the server.
    ChangeRecord("race",
                 [](engine::data::Json& record) { record = engine::data::Json::Object({{"next", 0}}); });
    race()->GetRacePlan();
    m_game.Wait("Buttons/Race/State/Join");
    for (int i = 0; i < 12; ++i) {
        m_game.Run(0.3);
        EXPECT_EQ(race()->Status(), features::race::RaceStatus::Pending);
    }
}

// Takes the steps of JoinFromTheShelf one at a time so that each stage can be saved, and also
// opens the info popup and looks at the lobby's other rooms with the race joined.
TEST_F(Race, IsJoinedFromTheShelf)
{
    Start();
    m_game.Wait("Buttons/Race/State/Join");
    Save("lobby");
    m_game.Click(button);
    m_game.Wait("RacePopup/Searching");
    Save("searching");
    m_game.Wait("RacePopup/Introduction");
    Save("introduction");
    m_game.Click("Introduction/Panel/OK");
    m_game.Run(5);
    Save("race");
    m_game.Click("RacePopup/Info");
    m_game.Wait("RaceInfoPopup");
    Save("info");
    m_game.Click("RaceInfoPopup/Panel/CloseButton");
    m_game.Click("RacePopup/CloseButton");
    m_game.WaitGone("RacePopup");
    m_game.Click("NextRoom");
    m_game.Run(1);
    m_game.Click("NextRoom");
    Save("joined");
}

// Start is not used because introductions must be on here. The tip's bubble leads to the race's
// introduction by itself, without a click on the shelf's button.
TEST_F(Race, IsIntroducedInTheLobby)
{
    StartInLobby({.level = 18, .coins = 2'000'000, .seesIntroductions = true, .features = {"race", "bingo"}});
    m_game.Wait("RaceLobbyFTUE/Bubble");
    Save("tip");
    m_game.Click("RaceLobbyFTUE/Bubble");
    m_game.Click("Introduction/Panel/OK");
    m_game.Wait("RacePopup/Race");
}

TEST_F(Race, IsWonInMatchesAndPaidOnce)
{
    Start();
    JoinFromTheShelf();
    // Leaves the player one win short, so a single match at the big table ends the race. With a
    // goal of 5, for example, the record holds 4 and the match brings the fifth.
    ChangeRace("items", m_winsToReach - 1);
    Win(bigTable);
    m_game.Wait("Results/Race", 60);
    Save("results");
    m_game.Wait("RaceLeaderboard/Race/Timer", "The race is over");
    BackToLobby();
    m_game.Wait("Buttons/Race/Prize");
    // Read after the match, so that its effect on the coins is already included, and before
    // collecting, so that only the first prize lies between the two sums.
    const int64_t after = Account().coins + PrizeOf(0);
    m_game.Click(button);
    m_game.Run(4);
    m_game.Screenshot("running");
    m_game.Wait("RacePopup/Collection");
    Save("prize");
    m_game.Click("Collection/Collect");
    m_game.WaitGone("RacePopup");
    EXPECT_FALSE(m_game.IsVisible("Buttons/Race/State/Join")) << "the next race begins tomorrow";
    EXPECT_EQ(Account().coins, after);
    OpenNextRace();
    m_game.Click(button);
    m_game.Wait("RacePopup/Searching");
    Save("next");
    m_game.WaitGone("RacePopup/Searching");
    m_game.Wait("RacePopup/Race/Title/Coins");
    m_game.Run(3);
    Save("coins");
    m_game.Key(Key::Back);
    m_game.WaitGone("RacePopup");
    // The sum must be the same after the next race has been joined, which shows that the prize was
    // neither added a second time nor taken back by a later answer.
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(after), 1);
}

// The mark is set on the server only, so the plan is asked for before looking. The star then has
// to appear in three places that draw it separately: the shelf, the table and the results.
TEST_F(Race, AmongWinnersCarriesAStar)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("isForWinners", 1);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Wait("Buttons/Race/Winners");
    Join(bigTable);
    m_game.Wait("Table/Race/RaceBanner/Winners");
    Save("winners-table");
    EndMatch();
    m_game.Wait("Results/Race/RaceBanner/Winners", 60);
    Save("winners-results");
}

// The new race starts from the loss itself: NewRace goes straight to the search, without a return
// to the shelf and without the introduction.
TEST_F(Race, IsLostWhileThePlayerIsAwayAndBeginsAnew)
{
    LoseWhileAway();
    m_game.Wait("Buttons/Race/State/Finished");
    m_game.Click(button);
    m_game.Wait("RacePopup/Loss", 20);
    Save("lost");
    m_game.Click("RacePopup/Loss/NewRace");
    m_game.Wait("RacePopup/Searching");
    m_game.Wait("RacePopup/Race", 10);
    m_game.Run(2);
    m_game.Click("RacePopup/CloseButton");
    m_game.WaitGone("RacePopup");
}

// The racers' last move is reported by hand 0.1 seconds after the player has gone back, so it
// falls into the fading of the popup. The loss must not count as shown then, and has to appear
// when the popup is opened again.
TEST_F(Race, ShowsItsLossToAPlayerWhoLeftJustBefore)
{
    LoseWhileAway();
    m_game.Wait("Buttons/Race/State/Finished");
    m_game.Click(button);
    m_game.Wait("RacePopup");
    m_game.Key(Key::Back);
    m_game.Run(0.1);
    RummyRaceController::Instance()->OnRacersMoveEnd(); // while the screen fades out
    m_game.WaitGone("RacePopup");
    m_game.Run(1);
    m_game.Click(button);
    m_game.Wait("RacePopup/Loss");
}

TEST_F(Race, BeginsAnewAsSoonAsItCanAfterALoss)
{
    Start();
    JoinFromTheShelf();
    ChangeRivals("balance", 3);
    ChangeRace("end", UnixTime());
    // Kept in a constant so that each use of the changed answer names the same moment. Computing
    // it inside the lambda would push the end of the pause further away with every request.
    const int64_t next = UnixTime() + 20;
    m_server.Inject(ChangedAnswer("race", "getActivePlan", [=](engine::data::Json& plan) {
        plan.Set("raceCoolDownEndDateSec", next);
    }));
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    // During the 20 seconds of the pause the popup only says that the race has ended. When they
    // are over, NewRace must take the place of that text while the popup stays open.
    m_game.Wait("RacePopup/Loss/Ended");
    EXPECT_FALSE(m_game.IsVisible("RacePopup/Loss/NewRace"));
    m_game.Wait("RacePopup/Loss/NewRace");
    EXPECT_FALSE(m_game.IsVisible("RacePopup/Loss/Ended"));
    // Only the answer was changed above, while the server's own record still puts the next race
    // later. Without this line the server would have no race to give when NewRace is clicked.
    ChangeRace("next", 0);
    m_game.Click("RacePopup/Loss/NewRace");
    m_game.Wait("RacePopup/Searching");
}

TEST_F(Race, ShowsNoMoreThanItsGoalBehindThePrize)
{
    Start();
    JoinFromTheShelf();
    // The player has 5 wins more than needed, and the same number is entered as already seen. With
    // a goal of 5 the record says 10, yet the tag in the lane must read "Wins: 5".
    ChangeRace("items", m_winsToReach + 5);
    ChangeRace("seen", engine::data::Json::Array({m_winsToReach + 5, 0, 0, 0, 0}));
    ChangeRace("finish", UnixTime());
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    m_game.Wait("RacePopup/Collection", 20);
    EXPECT_EQ(m_game.Text("Lane5/Tag/Wins"), "Wins: " + std::to_string(m_winsToReach));
    m_game.Click("Collection/Collect");
    // Collecting removes the active plan while the popup is still there. Its timer must go on
    // saying "Finished" and not depend on a plan that no longer exists.
    m_game.WaitUntil([] { return !RummyRaceController::Instance()->ActivePlan(); }, "the prize");
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("RacePopup/Race/Timer"), "Finished");
}

TEST_F(Race, MayPayALoserToo)
{
    LoseWhileAway();
    const auto consolation = engine::data::Json::Parse(R"([{"gTe": "C", "quy": 500}])");
    // The server's account gets the same 500 that the changed answer promises. Without this the
    // client would end up 500 ahead of the server and the comparison of balances would fail.
    m_server.Grant(playerId, consolation);
    m_server.Inject(ChangedAnswer("race", "collectPrize", [=](engine::data::Json& prize) {
        // With coinsBalance removed, the client has to work out the new sum from the prizes in the
        // answer.
        prize.Set("racePrizes", consolation).Remove("coinsBalance");
    }));
    m_game.Wait("Buttons/Race/State/Finished");
    m_game.Click(button);
    m_game.Wait("RacePopup/Loss", 20);
    m_game.Run(1);
    Save("consolation");
    ExpectBalancesOfServer();
}

// The request for the result is refused, but a player who has lost misses no prize by that. So the
// loss is shown as usual, without a message, and NewRace still works.
TEST_F(Race, ShowsItsLossAlsoIfTheServerHasForgottenIt)
{
    LoseWhileAway();
    m_server.Inject(
        {.where = "/services/race/collectPrize", .reply = R"({"collectPrize": {"sts": "F", "eNr": 1}})"});
    m_game.Wait("Buttons/Race/State/Finished");
    m_game.Click(button);
    m_game.Wait("RacePopup/Loss", 20);
    // Changed while the loss is on the screen, so that the server has a new race ready when
    // NewRace is clicked.
    ChangeRecord("race",
                 [](engine::data::Json& record) { record = engine::data::Json::Object({{"next", 0}}); });
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    m_game.Click("RacePopup/Loss/NewRace");
    m_game.Wait("RacePopup/Searching");
}

TEST_F(Race, BeginsAnewWhenTheServerHasHeardOfTheLoss)
{
    LoseWhileAway();
    // The answer about the loss takes 5 seconds, so the click on NewRace can come before it. The
    // click must not get lost: the search has to follow in either case.
    m_server.Inject({.where = "/services/race/collectPrize", .delay = 5s});
    m_game.Wait("Buttons/Race/State/Finished");
    m_game.Click(button);
    m_game.Click("RacePopup/Loss/NewRace");
    m_game.Wait("RacePopup/Searching");
}

TEST_F(Race, EndsWhileThePlayerWatches)
{
    Start();
    JoinFromTheShelf();
    // The player leads at first with 2 wins against 1 of each rival. The 12 seconds leave time to
    // open the popup and watch before the race ends.
    ChangeRace("items", 2);
    ChangeRivals("balance", 1);
    ChangeRace("end", UnixTime() + 12);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    m_game.Run(2.5);
    m_game.Screenshot("running");

    // One of them is faster in the last moment, so the player is the second.
    engine::data::Json rivals = Account().records["race"]["rivals"];
    // Only two rivals are kept, one with 4 wins and one with 1. The player's 2 wins lie between
    // them, which gives the second medal and the prize of index 1. The first rival is copied
    // before its balance is set.
    ChangeRace("rivals",
               engine::data::Json::Array({engine::data::Json(rivals[0]).Set("balance", 4), rivals[1]}));
    m_game.Wait("RacePopup/Collection/Medal", 30);
    EXPECT_EQ(m_game.Find("Collection/Medal")->Get<engine::ui::Image>()->Sprite()->Name(), "race/medal-2");
    Save("second");
    const int64_t after = Account().coins + PrizeOf(1);
    m_game.Click("Collection/Collect");
    m_game.WaitGone("RacePopup", 20);
    EXPECT_EQ(Account().coins, after);
}

TEST_F(Race, ShowsTheResultWhenTheServerIsBack)
{
    // Both errors have to be announced beforehand, since the failing request further down is meant
    // to cause them.
    m_game.ExpectError("HTTP status 500");
    m_game.ExpectError("has not answered");
    Start();
    JoinFromTheShelf();
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(2.5);
    m_game.Click(button);
    m_game.Wait("RacePopup/Race");
    // The request fails only from here on, when the popup is already open, so it is the result of
    // the race that is missing at first. The loss must appear once an answer comes through, hence
    // the long wait.
    FailRequest("race", "getUserPlanProgress");
    m_game.Wait("RacePopup/Loss", 60);
    m_game.Click("RacePopup/CloseButton");
    m_game.WaitGone("RacePopup");
    m_game.Run(10);
}

TEST_F(Race, ShowsTheResultOnlyWhenItIsKnown)
{
    Start();
    JoinFromTheShelf();
    // Without their times the rivals win nothing by themselves, so their standing changes only
    // where the test changes it.
    ChangeRivals("times", engine::data::Json::Array());
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(2.5);
    m_game.Click(button);
    m_game.Wait("RacePopup/Race");
    ChangeRivals("balance", 4); // Until now the player was the first.
    // The condition also checks at every look that no prize is shown. A popup that judged by the
    // last known standings would offer the first prize for a moment before the loss arrives.
    m_game.WaitUntil(
        [this] {
            EXPECT_FALSE(m_game.IsVisible("RacePopup/Collection"));
            return m_game.IsVisible("RacePopup/Loss");
        },
        "the loss", 20);
}

TEST_F(Race, IsPaidWhileItsRacersStillMove)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", m_winsToReach);
    ChangeRace("finish", UnixTime());
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    const int64_t after = Account().coins + PrizeOf(0);
    m_game.Click(button);
    m_game.Wait("RacePopup/Collection", 20);
    // Asking for the progress again sets the racers in motion while the prize is already offered.
    // Collecting has to work all the same, and the double click must pay only once.
    RummyRaceController::Instance()->GetPlanProgress(true); // as after a late answer
    m_game.Run(0.2);
    m_game.DoubleClick("RacePopup/Collection/Collect");
    m_game.WaitGone("RacePopup");
    EXPECT_EQ(Account().coins, after);
    OpenNextRace();
    m_game.Click(button);
    m_game.Wait("RacePopup/Searching");
    // Leaving the popup must not stop the search. It is opened again at once, and the short limit
    // of half a second makes sure that the search is still found there.
    m_game.Key(Key::Back);
    m_game.WaitGone("RacePopup");
    m_game.Click(button);
    m_game.Wait("RacePopup/Searching", 0.5); // It goes on.
    m_game.Wait("RacePopup/Race", 10);
}

TEST_F(Race, IsPaidWhenALateAnswerBringsThePrizeEarly)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", m_winsToReach);
    ChangeRace("finish", UnixTime());
    // The 3 seconds of delay outlast the half second before the click, so the popup is already
    // open and waiting for its racers when the answer arrives.
    m_server.Inject({.where = "/services/race/getUserPlanProgress", .delay = 3s});
    RummyRaceController::Instance()->GetRacePlan(); // asks for the progress too, as after a match
    m_game.Run(0.5);
    m_game.Click(button);
    m_game.Click("RacePopup/Collection/Collect"); // The late answer has ended the wait for the racers.
    m_game.WaitGone("RacePopup");
}

TEST_F(Race, PausesAndComesBack)
{
    Start();
    m_game.Wait(button);
    // The record is changed while the client is stopped, so that the login itself brings the pause
    // and no earlier race state is left over.
    m_game.Stop();
    m_server.Change(playerId, [&](server::Player& account) {
        account.records["race"] = engine::data::Json::Object({{"number", 1}, {"next", UnixTime() + 3600}});
    });
    m_game.Restart();
    WaitForLobby();
    EXPECT_EQ(RummyRaceController::Instance()->Status(), features::race::RaceStatus::Awarded);
    Save("closed");
    // During the pause there is no race to show, so even a direct call must not open the popup.
    RummyRaceController::Instance()->OpenRacePopup(true);
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("RacePopup"));
    // Of the 3600 seconds of the pause, about 100 are left after 3500 away. The limit of 140 below
    // covers them and leaves some 40 for the three answers that still report the pause, after
    // which the client must ask again.
    ComeBackAfter(3500);
    const auto pauseStill = [](engine::data::Json& plan) { plan.Set("raceClientStateMark", "A"); };
    m_server.Inject(ChangedAnswer("race", "getActivePlan", pauseStill, 3)); // Its clock is behind.
    m_game.Wait("Buttons/Race/State/Join", 140);
}

TEST_F(Race, MakesWayForAContest)
{
    Start();
    m_game.Wait(button);
    // The contest is handed to the controller directly, without the server. While it is ongoing,
    // the table must have neither the banner nor the leaderboard of the race, and waiting for the
    // player's turn gives both enough time to appear.
    const auto contest = std::make_shared<cardGames::Contest>();
    contest->status = cardGames::Contest::ContestStatus::Ongoing;
    cardGames::ContestsController::Instance()->contests.SetContests({contest});
    m_player.Join(bigTable, {.firstMover = server::North});
    m_player.WaitForTurn();
    EXPECT_FALSE(m_game.IsVisible("RaceBanner"));
    EXPECT_EQ(m_game.Count("RaceLeaderboard"), 0);
}

TEST_F(Race, ShowsNoStandingsThatAreNotKeptUpToDate)
{
    StartInLobby(
        {.level = 10,
         .isTester = true,
         .settings = {{"RaceGetProgressOnEndGame", false}, {"RaceGetProgressOnGetActivePlan", false}},
         .features = {"race"}});
    JoinFromTheShelf();
    EXPECT_FALSE(m_game.IsVisible("Buttons/Race/Place"));
    // Starts the client anew, so that it knows the race from its login and not from the joining
    // just before.
    ComeBackAfter(0);
    Win(smallTable);
    m_game.Wait("RaceLeaderboard/NotIncluded", 60);
    BackToLobby();
    Win(bigTable);
    m_game.Wait("Results/Race/RaceBanner", 60);
    // Standings could also turn up late, so they are looked for 8 times, half a second apart, for
    // about 4 seconds.
    for (int look = 0; look < 8; ++look) {
        m_game.Run(0.5);
        EXPECT_FALSE(m_game.IsVisible("RaceLeaderboard/Race/Standings"));
    }
    m_game.Click("Results/Race/RaceBanner");
    m_game.Wait("RacePopup/Race");
}

TEST_F(Race, ShowsItselfAtTheTable)
{
    Start();
    m_player.Join(bigTable, {.firstMover = server::North});
    m_game.Wait("RaceLeaderboard/Join");
    Save("invitation");
    m_player.WaitForTurn();
    m_game.WaitUntil([this] { return m_game.CanClick("Race/RaceBanner"); }, "the banner");
    Save("banner");
    m_game.Click("Race/RaceBanner");
    m_game.Wait("RaceBanner/Join/Joined");
    // A click at the table only notes the wish to join. The request is sent when the match is
    // over, so the status must not have changed yet.
    EXPECT_EQ(RummyRaceController::Instance()->Status(), features::race::RaceStatus::Pending);
    // Entry closes 2 seconds from now and the test then runs for 3, so the closing time passes
    // during the match. The earlier click must still be honoured afterwards.
    const auto closeSoon = [this](engine::data::Json& plan) { plan.Set("lastEntryDateSec", UnixTime() + 2); };
    m_server.Inject(ChangedAnswer("race", "getActivePlan", closeSoon));
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(3); // The player has asked in time.
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    m_game.Wait("Results");
    BackToLobby();
    EXPECT_TRUE(RummyRaceController::Instance()->IsRaceActive());

    ChangeRace("items", 2);
    Win(bigTable);
    m_game.Wait("Results/Race/RaceBanner", 60);
    Save("results");
    EXPECT_EQ(m_game.Text("Results/Rows"), "×1");
    // The player has 2 wins from the record and 1 from the match. Rivals with 4 each pass these 3,
    // so the own row must say place 5 and 3 of the goal.
    ChangeRivals("balance", 4);
    RummyRaceController::Instance()->GetPlanProgress(true);
    m_game.Click("Results/Race/RaceBanner");
    m_game.Wait("RaceLeaderboard/Race/Rows");
    m_game.Run(1);
    Save("standings");
    EXPECT_EQ(m_game.Text("Rows/OwnRow"), "5\n3/" + Account().records["race"]["goal"].Text());
    BackToLobby();
    Win(smallTable);
    m_game.Wait("Results/Race/RaceBanner/NotIncluded", 60);
    m_game.Wait("RaceLeaderboard/NotIncluded");
    Save("not-included");
}

// The client is killed in the middle of a round and returns to it. The banner may come back, but
// the large invitation of a match's start would cover the cards, so it must stay away for the 4
// seconds of looking.
TEST_F(Race, LeavesTheCardsOfARunningRoundInSight)
{
    Start();
    Join(bigTable);
    m_game.Restart(Exit::Kill);
    m_game.Wait("Race/RaceBanner", 60);
    for (int look = 0; look < 8; ++look) {
        m_game.Run(0.5);
        EXPECT_FALSE(m_game.IsVisible("RaceLeaderboard/Join"));
    }
}

TEST_F(Race, IsJoinedInTheLastMomentOfAMatch)
{
    Start();
    Join(bigTable);
    m_game.WaitUntil([this] { return m_game.CanClick("Race/RaceBanner"); }, "the banner");
    // The point is taken while the banner can still be clicked. Once the round is ending, a click
    // by name might wait for a banner that is no longer free, so the press goes to the stored
    // point.
    const auto banner = m_game.PointOn("Race/RaceBanner");
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    m_game.Press(banner);
    m_game.Release();
    m_game.Wait("Results");
    BackToLobby();
    EXPECT_TRUE(RummyRaceController::Instance()->IsRaceActive());
}

TEST_F(Race, InvitesAgainWhenJoiningAfterTheMatchHasFailed)
{
    m_game.ExpectError("HTTP status 500");
    m_game.ExpectError("has not answered");
    Start();
    Join(bigTable);
    m_game.WaitUntil([this] { return m_game.CanClick("Race/RaceBanner"); }, "the banner");
    m_game.Click("Race/RaceBanner");
    m_game.Wait("RaceBanner/Join/Joined");
    // Placed after the click and before the end of the match, because the request to join is sent
    // only then.
    FailRequest("race", "assignUserToRace");
    EndMatch();
    m_game.Click("GenericMessagePopup/[Close]");
    WaitForControl();
    m_game.Run(1);
    // After the failure the banner must not go on claiming that the player has joined. It has to
    // invite again, and the next click then really joins.
    EXPECT_FALSE(m_game.IsVisible("RaceBanner/Join/Joined"));
    m_game.Click("Results/Race/RaceBanner");
    m_game.Wait("RacePopup/Race", 20);
}

TEST_F(Race, InvitesAtTheStartOfEachMatch)
{
    Start();
    Win(bigTable);
    EXPECT_EQ(m_game.Count("RaceLeaderboard"), 1) << "at the table";
    m_game.Wait("Results/Race/RaceBanner/Join", 60);
    // The wait gives a second leaderboard time to appear, so that the count after it means
    // something. The one that is counted belongs to the table.
    m_game.Run(5);
    EXPECT_EQ(m_game.Count("RaceLeaderboard"), 1) << "and none beside the results";
    BackToLobby();
    Win(bigTable);
    // The invitation of the first match must not keep the second one from inviting as well.
    EXPECT_EQ(m_game.Count("RaceLeaderboard"), 1);
}

TEST_F(Race, EndsBesideTheResults)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", 2);
    ChangeRivals("times", engine::data::Json::Array());
    Win(bigTable);
    m_game.Wait("Results/Race/RaceBanner", 60);
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    // Gives the client time to receive the new end before the standings change. The rivals then
    // pass the player's 2 + 1 = 3 wins, and the banner must reach its end without the popup being
    // opened.
    m_game.Run(2);
    ChangeRivals("balance", 4); // Until now the player was the first.
    m_game.Wait("RaceBanner/Finished", 10);
}

TEST_F(Race, GoesOnUntilTheEndOfAMatch)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("end", UnixTime() + 20);
    RummyRaceController::Instance()->GetRacePlan();
    Join(bigTable);
    // The race's time runs out during the match. The banner may go at that moment, but it has to
    // return.
    m_game.WaitGone("Race/RaceBanner", 20);
    m_game.Wait("Race/RaceBanner"); // The server waits for the match, which still counts.
}

TEST_F(Race, AfterTheLastEntryNoNewRaceIsOffered)
{
    LoseWhileAway();
    m_server.Inject(
        {.where = "/services/race/getActivePlan", .times = 9, .change = [this](const std::string& reply) {
             return std::regex_replace(reply, std::regex("\"lastEntryDateSec\":0"),
                                       "\"lastEntryDateSec\":" + std::to_string(UnixTime() - 60));
         }});
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    m_game.Wait("RacePopup/Loss/Close", 30);
    EXPECT_FALSE(m_game.IsVisible("RacePopup/Loss/NewRace"));
}

// The popup is never opened here: the shelf's button alone must show the end and the final place.
// The rivals' 4 wins against none put the player fifth, which brings no prize.
TEST_F(Race, EndsWhileTheLobbyIsOpen)
{
    Start();
    JoinFromTheShelf();
    ChangeRivals("times", engine::data::Json::Array());
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(2);
    ChangeRivals("balance", 4); // Until now the player was the first.
    m_game.Wait("Buttons/Race/State/Finished", 10);
    m_game.Wait("Buttons/Race/Place/Text", "5", 10);
    EXPECT_FALSE(RummyRaceController::Instance()->HasPrize());
}

TEST_F(Race, EndsALittleLaterWithAServerThatIsBehind)
{
    Start();
    JoinFromTheShelf();
    ChangeRivals("times", engine::data::Json::Array());
    ChangeRivals("balance", 4);
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    const auto runStill = [](engine::data::Json& race) { race.Set("raceClientStateMark", "I"); };
    // The next four answers say that the race is still running although its time is over. The
    // client must keep asking until the result comes.
    m_server.Inject(ChangedAnswer("race", "getUserPlanProgress", runStill, 4));
    // Empties the list of requests, so that only those after the change are counted below. The
    // limit of 6 allows for the four outdated answers and two more, and would catch a client that
    // asks without a pause.
    m_server.TakeReceived();
    m_game.Wait("Buttons/Race/Place/Text", "5", 90);
    EXPECT_LE(std::ranges::count(m_server.TakeReceived(), "/services/race/getUserPlanProgress",
                                 &server::LocalServer::Received::path),
              6);
}

TEST_F(Race, PaysWhateverTheAnswerLeavesOut)
{
    Start();
    // The prize is collected once for each combination: no balance, no prizes, and neither of
    // them. The client must have the server's balances every time.
    const std::vector<std::vector<const char*>> answers{
        {"coinsBalance"}, {"racePrizes"}, {"coinsBalance", "racePrizes"}};
    for (const auto& absent : answers) {
        m_game.Wait("Buttons/Race/State/Join");
        RummyRaceController::Instance()->AssignToRace();
        m_game.Run(1);
        ChangeRace("items", m_winsToReach);
        ChangeRace("finish", UnixTime());
        RummyRaceController::Instance()->GetRacePlan();
        m_game.Run(1);
        server::Fault answer = ChangedAnswer("race", "collectPrize", [=](engine::data::Json& prize) {
            for (const char* member : absent)
                prize.Remove(member);
        });
        // The plan is requested half a second after the click, so its answer overtakes the prize,
        // which travels for 2 seconds. The client has to cope with a plan that already knows of
        // the payment.
        answer.travel = 2s; // The plan that is asked for meanwhile is quicker.
        m_server.Inject(answer);
        m_game.Click(button);
        m_game.Click("Collection/Collect");
        m_game.Run(0.5);
        RummyRaceController::Instance()->GetRacePlan();
        m_game.WaitGone("RacePopup", 20);
        m_game.Run(1);
        ExpectBalancesOfServer();
        // Puts a new race on the shelf, which the next round of the loop waits for at its start.
        OpenNextRace();
    }
}

TEST_F(Race, HasRoomForManyRacersAndPrizes)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("end", UnixTime());
    const auto addRacers = [](engine::data::Json& race) {
        engine::data::Json racers = engine::data::Json::Array();
        for (int i = 0; i < 9; ++i) {
            // Nine racers are made from the five of the answer by using them again: number 5 is a
            // copy of number 0, number 6 of number 1, and so on.
            engine::data::Json racer = race["raceCompetitorsDataParam"][size_t(i % 5)];
            racer.Set("previousBalance", 0).Set("currentBalance", i == 0 ? 3 : i % 5);
            // Gives each place from 1 to 9 exactly once. The player is number 0 and gets place 4,
            // numbers 1 to 3 keep their number, and numbers 4 to 8 move on by one to the places 5
            // to 9.
            racer.Set("currentPosition", i == 0 ? 4 : i < 4 ? i : i + 1);
            // Every racer gets a prize, so that the fourth place has something to collect too and
            // the popup shows its text for places without a medal.
            racer.Set("racePrizes", engine::data::Json::Parse(R"([{"gTe": "C", "quy": 700}])"));
            racers.Add(racer);
        }
        race.Set("raceCompetitorsDataParam", racers);
    };
    m_server.Inject(ChangedAnswer("race", "getUserPlanProgress", addRacers, 9));
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    m_game.Run(4);
    Save("many-racers");
    EXPECT_EQ(m_game.Count("RacePopup/Race/Lane*"), 9);
    m_game.Wait("Collection/Other", "You finished fourth!", 20);
    Save("fourth");
}

TEST_F(Race, IsNotOfferedAfterItsLastEntry)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", m_winsToReach);
    ChangeRace("finish", UnixTime());
    RummyRaceController::Instance()->GetRacePlan();
    m_game.Run(1);
    m_game.Click(button);
    m_game.Wait("Collection/Collect", 20);
    const auto close = [this](engine::data::Json& plan) {
        // The server seems to offer a race again, but one whose last entry was a minute ago. After
        // collecting, the popup must therefore close and not go on to a new race.
        plan.Set("raceClientStateMark", "P").Set("lastEntryDateSec", UnixTime() - 60);
        plan.Set("raceCoolDownEndDateSec", UnixTime() - 1);
    };
    m_server.Inject(ChangedAnswer("race", "getActivePlan", close, 3)); // Its clock is behind.
    m_game.Click("Collection/Collect");
    m_game.WaitGone("RacePopup", 10);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("RacePopup"));
    ChangeRace("next", 0);
    m_game.Wait("Buttons/Race/State/Join", 30);
}

TEST_F(Race, IsRunWhenOnlyTheAnswerToJoiningWasLost)
{
    Start();
    m_game.IgnoreErrors("Race Server");
    m_game.IgnoreErrors("Transferred a partial file");
    m_game.Wait("Buttons/Race/State/Join");
    // The server carries out the joining and only its answer is cut off. The player sees a
    // message, but after it the popup must find the race that the server has already started.
    m_server.Inject({.where = "/services/race/assignUserToRace", .cutAfter = true});
    m_game.Click(button);
    m_game.Click("GenericMessagePopup/[Close]", 20);
    m_game.Wait("RacePopup/Race");
}

TEST_F(Race, ClosesIfItHasEndedSinceItWasOffered)
{
    Start();
    m_game.IgnoreErrors("Race Server");
    m_game.Wait("Buttons/Race/State/Join");
    const auto pause = [](engine::data::Json& plan) { plan.Set("raceClientStateMark", "A"); };
    // Injected only when the button already offers the race, so the client acts on an offer that
    // the server has withdrawn. The refusal must lead to the message about the end, and the popup
    // must not stay.
    m_server.Inject(ChangedAnswer("race", "getActivePlan", pause, 9));
    m_server.Inject({.where = "/services/race/assignUserToRace",
                     .reply = R"({"assignUserToRace": {"sts": "F", "eNr": 4}})"});
    m_game.Click(button);
    m_game.Wait("MessagePopup", "This race has ended.*", 20);
    m_game.Click("MessagePopup/OK");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("RacePopup"));
}

TEST_F(Race, IsJoinedFromABanner)
{
    Start();
    m_game.Wait("Buttons/Race/State/Join");
    // Runs the action of a marketing banner directly. It has to reach the search by itself,
    // without the shelf's button.
    const auto zone = std::make_shared<common::IMSInteractionZone>();
    zone->action.id = foundation::marketing::Action::OpenRacePopup;
    common::IMSController::Instance()->ExecuteAction(zone, 0);
    m_game.Wait("RacePopup/Searching");
}

TEST_F(Race, TellsOnceOfARequestThatFails)
{
    Start();
    m_game.IgnoreErrors("Race Server");
    m_game.Wait("Buttons/Race/State/Join");
    // Makes a request fail with a reply that carries its own name, for instance
    // {"assignUserToRace":{"sts":"F","eNr":5}}. The test expects one message for each failure and
    // success at the next try.
    const auto fail = [this](const std::string& command) {
        m_server.Inject(
            {.where = "/services/race/" + command, .reply = "{\"" + command + R"(":{"sts":"F","eNr":5}})"});
    };
    fail("assignUserToRace");
    m_game.Click(button);
    m_game.Wait("GenericMessagePopup", "This can't be done now*", 20);
    Save("failed");
    m_game.Click("GenericMessagePopup/[Close]");
    m_game.WaitGone("GenericMessagePopup");
    m_game.Click("RacePopup/Join/Join");
    m_game.Click("Introduction/Panel/OK");
    m_game.Click("RacePopup/CloseButton");
    m_game.WaitGone("RacePopup");

    fail("getUserPlanProgress");
    m_game.Click(button);
    m_game.Click("GenericMessagePopup/[Close]");
    m_game.WaitGone("GenericMessagePopup");
    m_player.Join(smallTable, {.firstMover = server::North});
    m_player.WaitForTurn();
    // The failure in the lobby must not have an effect later: the popup may not open over the
    // cards while the player sits at a table.
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("RacePopup"));
    rummy::MatchEnding::Instance()->SendQuitGameCommand();
    BackToLobby();

    ChangeRace("items", m_winsToReach);
    // The race counts as finished since its very start, a time that has surely passed. The first
    // attempt to collect is refused and the prize stays on offer, so the second click can be paid.
    ChangeRace("finish", Account().records["race"]["start"]);
    fail("collectPrize");
    m_game.Click(button);
    m_game.Click("RacePopup/Collection/Collect");
    m_game.Click("GenericMessagePopup/[Close]");
    m_game.Click("RacePopup/Collection/Collect");
    m_game.WaitGone("RacePopup", 20);
}

TEST_F(Race, APrizeWhoseAnswerWasLostIsNotOfferedAgain)
{
    Start();
    JoinFromTheShelf();
    m_game.IgnoreErrors("Race Server");
    m_game.IgnoreErrors("Transferred a partial file");
    ChangeRace("items", m_winsToReach);
    ChangeRace("finish", Account().records["race"]["start"]);
    // Unlike a refusal, this leaves the prize paid on the server while the client hears nothing of
    // it. The popup must then close and not offer the prize a second time.
    m_server.Inject({.where = "/services/race/collectPrize", .cutAfter = true});
    m_game.Click(button);
    m_game.Click("RacePopup/Collection/Collect");
    m_game.Click("GenericMessagePopup/[Close]");
    m_game.WaitGone("RacePopup");
    m_game.Run(5); // Only a login tells what the server has done.
    ExpectBalancesOfServer();
}

TEST_F(Race, ObeysItsTesters)
{
    Start();
    JoinFromTheShelf();
    // The tools are switched on and confirmed before the panel is made, as the panel is one of
    // them.
    foundation::TestTools::SwitchOn();
    foundation::TestTools::Confirm(true);
    const auto panel = engine::Template::Find("race/RaceCheats")->Make();
    // Fills a field and presses the button that belongs to it, so "Items" is followed by a click
    // on "SetItems". The last second lets the change reach the racers that are checked next.
    const auto enter = [this](const std::string& field, const std::string& text) {
        m_game.Click("RaceCheats/" + field);
        m_game.Type(text);
        m_game.Click("RaceCheats/Set" + field);
        m_game.Run(1);
    };
    enter("Items", "3");
    EXPECT_EQ(RummyRaceController::Instance()->TryGetRacer(0)->position, 1);
    // One rival with 4 wins passes the player's 3, which gives position 2. The uneven spaces
    // around the commas must not disturb the reading of the numbers.
    enter("Rivals", "4, 2 ,1, 0");
    EXPECT_EQ(RummyRaceController::Instance()->TryGetRacer(0)->position, 2);
    m_game.Screenshot("cheats");
    m_game.Click("RaceCheats/Lose");
    m_game.Run(1);
    EXPECT_EQ(RummyRaceController::Instance()->Status(), features::race::RaceStatus::Completed);
    m_game.Click("RaceCheats/Purge");
    m_game.Wait("Buttons/Race/State/Join");
    m_game.Click("RaceCheats/CloseButton");
    m_game.WaitGone("RaceCheats");
}

TEST_F(Race, OpensAgainWhileItsTablesAreOnTheirWay)
{
    Start();
    m_game.Wait("Buttons/Race/State/Join");
    // The tables need 25 seconds. The second opening is allowed only 5, so the popup can't have
    // waited for them.
    m_server.Inject({.where = "/services/race/getInGameConfigurations", .travel = 25s});
    m_game.Click(button);
    m_game.Click("Introduction/Panel/OK");
    m_game.Click("RacePopup/CloseButton");
    m_game.WaitGone("RacePopup");
    m_game.Click(button);
    m_game.Wait("RacePopup", 5);
}

TEST_F(Race, DrawsTheNamesOfOthersAsTheyAre)
{
    Start();
    JoinFromTheShelf();
    // A name that looks like markup must be drawn letter for letter and not change the size of the
    // text. The avatar is broken JSON, which must not keep the lanes from being drawn.
    ChangeRivals("name", "<size=90>Bigfoot of the Fell");
    ChangeRivals("avatar", "{broken");
    m_game.Click(button);
    m_game.Wait("Lane1/Tag/Name", "<size=90>Bigfoot of the Fell");
    m_game.Run(3);
    Save("names");
}

}
