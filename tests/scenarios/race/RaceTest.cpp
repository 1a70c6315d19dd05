// The fell race, from the lobby's shelf to the prize.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/contests/Contest.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Screen.h"
#include "foundation/TestTools.h"
#include "foundation/Wording.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/race/RummyRaceController.h"

using namespace std::chrono_literals;
using rummy::RummyRaceController;

namespace {

constexpr const char* button = "Buttons/Race";
constexpr int bigTable = 310;   // counts for the race
constexpr int smallTable = 110; // doesn't
constexpr int playerId = app::Driver::PlayerId;

class Race : public MatchScenario {
protected:
    void Start(int level = 10) { StartInLobby({.level = level, .isTester = true, .features = {"race"}}); }
    int64_t UnixTime() const { return engine::Clock::UnixSeconds(); }
    void JoinFromTheShelf()
    {
        game.Wait("Buttons/Race/State/Join");
        game.Click(button);
        game.Click("Introduction/Panel/OK");
        game.Click("RacePopup/CloseButton");
        game.WaitGone("RacePopup");
    }
    void ChangeRace(const std::string& key, const engine::data::Json& value)
    {
        server.Change(playerId, [&](server::Player& account) { account.records["race"].Set(key, value); });
    }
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
        ChangeRace("next", 0);
        RummyRaceController::Instance()->GetRacePlan();
        game.Wait("Buttons/Race/State/Join");
    }
    void Win(int table)
    {
        Join(table);
        EndMatch();
    }

    int64_t PrizeOf(size_t place) const { return server::CoinsIn(data["offers"][0]["prizes"][place]); }

    const engine::data::Json data = server::ReadData("race.json");
    const int winsToReach = data["winsToReach"].Int();
};

TEST_F(Race, IsJoinedFromTheShelf)
{
    Start();
    game.Wait("Buttons/Race/State/Join");
    Save("lobby");
    game.Click(button);
    game.Wait("RacePopup/Searching");
    Save("searching");
    game.Wait("RacePopup/Introduction");
    Save("introduction");
    game.Click("Introduction/Panel/OK");
    game.Run(5);
    Save("race");
    game.Click("RacePopup/Info");
    game.Wait("RaceInfoPopup");
    Save("info");
    game.Click("RaceInfoPopup/Panel/CloseButton");
    game.Click("RacePopup/CloseButton");
    game.WaitGone("RacePopup");
    game.Click("NextRoom");
    game.Run(1);
    game.Click("NextRoom");
    Save("joined");
}

TEST_F(Race, LeadsToTablesThatCount)
{
    Start();
    game.Click(button);
    game.Click("Introduction/Panel/OK");
    const auto roomAfter = [this](int room) {
        const auto rooms = rummy::LobbyMainPanelView::Instance();
        rooms->SetInitialWorldView(room);
        game.Click("RacePopup/Race/Tables");
        game.WaitGone("RacePopup");
        return rooms->ShownWorld();
    };
    EXPECT_GT(roomAfter(1), 1) << "most of its tables are too small";
    game.Click(button);
    EXPECT_EQ(roomAfter(3), 3) << "the player stays among tables that count";
}

TEST_F(Race, IsIntroducedInTheLobby)
{
    StartInLobby({.level = 10, .seesIntroductions = true, .features = {"race"}});
    game.Wait("RaceLobbyFTUE/Bubble");
    Save("tip");
    game.Click("RaceLobbyFTUE/Bubble");
    game.Wait("RacePopup/Searching");
}

TEST_F(Race, IsWonInMatchesAndPaidOnce)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", winsToReach - 1);
    Win(bigTable);
    game.Wait("Results/Race", 60);
    Save("results");
    BackToLobby();
    game.Wait("Buttons/Race/State/Collect");
    const int64_t after = Account().coins + PrizeOf(0);
    game.Click(button);
    game.Run(4);
    game.Screenshot("running");
    game.Wait("RacePopup/Collection");
    Save("prize");
    game.Click("RacePopup/Collection/Collect");
    game.WaitGone("RacePopup");
    EXPECT_FALSE(game.IsVisible("Buttons/Race/State/Join")) << "the next race begins tomorrow";
    EXPECT_EQ(Account().coins, after);
    OpenNextRace();
    game.Click(button);
    game.Wait("RacePopup/Searching");
    Save("next");
    game.WaitGone("RacePopup/Searching");
    game.Wait("RacePopup/Race/Title/Coins");
    game.Run(3);
    Save("coins");
    game.Key(Key::Back);
    game.WaitGone("RacePopup");
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(after), 1);
}

TEST_F(Race, IsLostWhileThePlayerIsAwayAndBeginsAnew)
{
    Start();
    JoinFromTheShelf();
    ComeBackAfter(0, [this] {
        ChangeRivals("balance", 3);
        ChangeRace("start", UnixTime() - 2 * 24 * 3600);
        ChangeRace("end", UnixTime() - 24 * 3600);
    });
    game.Wait("Buttons/Race/State/Finished");
    game.Click(button);
    game.Wait("RacePopup/Loss", 20);
    Save("lost");
    game.Click("RacePopup/Loss/NewRace");
    game.Wait("RacePopup/Searching");
    game.Wait("RacePopup/Race", 10);
    game.Run(2);
    game.Click("RacePopup/CloseButton");
    game.WaitGone("RacePopup");
}

TEST_F(Race, EndsWhileThePlayerWatches)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", 2);
    ChangeRivals("balance", 1);
    ChangeRace("end", UnixTime() + 12);
    RummyRaceController::Instance()->GetRacePlan();
    game.Run(1);
    game.Click(button);
    game.Run(2.5);
    game.Screenshot("running");

    // One of them is faster in the last moment, so the player is the second.
    engine::data::Json rivals = Account().records["race"]["rivals"];
    ChangeRace("rivals",
               engine::data::Json::Array({engine::data::Json(rivals[0]).Set("balance", 4), rivals[1]}));
    game.Wait("RacePopup/Collection/Medal", 30);
    EXPECT_EQ(game.Find("Collection/Medal")->Get<engine::ui::Image>()->Sprite()->Name(), "race/medal-2");
    Save("second");
    const int64_t after = Account().coins + PrizeOf(1);
    game.Click("Collection/Collect");
    game.WaitGone("RacePopup", 20);
    EXPECT_EQ(Account().coins, after);
}

TEST_F(Race, ShowsTheResultOnlyWhenItIsKnown)
{
    Start();
    JoinFromTheShelf();
    ChangeRivals("times", engine::data::Json::Array());
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    game.Run(2.5);
    game.Click(button);
    game.Wait("RacePopup/Race");
    ChangeRivals("balance", 4); // Until now the player was the first.
    game.WaitUntil(
        [this] {
            EXPECT_FALSE(game.IsVisible("RacePopup/Collection"));
            return game.IsVisible("RacePopup/Loss");
        },
        "the loss", 20);
}

TEST_F(Race, IsPaidWhileItsRacersStillMove)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", winsToReach);
    ChangeRace("finish", UnixTime());
    RummyRaceController::Instance()->GetRacePlan();
    game.Run(1);
    const int64_t after = Account().coins + PrizeOf(0);
    game.Click(button);
    game.Wait("RacePopup/Collection", 20);
    RummyRaceController::Instance()->GetPlanProgress(true); // as after a late answer
    game.Run(0.2);
    game.DoubleClick("RacePopup/Collection/Collect");
    game.WaitGone("RacePopup");
    EXPECT_EQ(Account().coins, after);
    OpenNextRace();
    game.Click(button);
    game.Wait("RacePopup/Searching");
    game.Key(Key::Back);
    game.WaitGone("RacePopup");
    game.Click(button);
    game.Wait("RacePopup/Searching", 0.5); // It goes on.
    game.Wait("RacePopup/Race", 10);
}

TEST_F(Race, PausesAndComesBack)
{
    Start();
    game.Wait(button);
    game.Stop();
    server.Change(playerId, [&](server::Player& account) {
        account.records["race"] = engine::data::Json::Object({{"number", 1}, {"next", UnixTime() + 3600}});
    });
    game.Restart();
    WaitForLobby();
    EXPECT_EQ(RummyRaceController::Instance()->raceStatus(), features::race::RaceStatus::Awarded);
    Save("closed");
    RummyRaceController::Instance()->OpenRacePopup(true);
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("RacePopup"));
    ComeBackAfter(3500);
    game.Wait("Buttons/Race/State/Join", 120);
}

TEST_F(Race, MakesWayForAContest)
{
    Start();
    game.Wait(button);
    const auto contest = std::make_shared<cardGames::Contest>();
    contest->m_status = cardGames::Contest::ContestStatus::Ongoing;
    cardGames::ModelManager::Instance()->m_contestList->SetContests({contest});
    player.Join(bigTable, {.firstMover = server::North});
    player.WaitForTurn();
    EXPECT_FALSE(game.IsVisible("RaceBanner"));
    EXPECT_EQ(game.Count("RaceLeaderboard"), 0);
}

TEST_F(Race, ShowsItselfAtTheTable)
{
    Start();
    player.Join(bigTable, {.firstMover = server::North});
    game.Wait("RaceLeaderboard/Join");
    Save("invitation");
    player.WaitForTurn();
    game.WaitUntil([this] { return game.CanClick("Race/RaceBanner"); }, "the banner");
    Save("banner");
    game.Click("Race/RaceBanner");
    game.Wait("RaceBanner/Join/Joined");
    EXPECT_EQ(RummyRaceController::Instance()->raceStatus(), features::race::RaceStatus::Pending);
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    game.Wait("Results");
    BackToLobby();
    EXPECT_TRUE(RummyRaceController::Instance()->isRaceActive());

    ChangeRace("items", 2);
    Win(bigTable);
    game.Wait("Results/Race/RaceBanner", 60);
    Save("results");
    EXPECT_EQ(game.Text("Results/Rows"), "×1");
    ChangeRivals("balance", 4);
    RummyRaceController::Instance()->GetPlanProgress(true);
    game.Click("Results/Race/RaceBanner");
    game.Wait("RaceLeaderboard/Race/Rows");
    game.Run(1);
    Save("standings");
    EXPECT_LT(engine::Screen::BoundsOf(*game.Find("RaceLeaderboard")).Top(),
              engine::Screen::BoundsOf(*game.Find("Results/Own/Plate")).y);
    EXPECT_EQ(game.Text("Rows/OwnRow"), "5\n3/" + Account().records["race"]["goal"].Text());
    BackToLobby();
    Win(smallTable);
    game.Wait("Results/Race/RaceBanner/NotIncluded", 60);
}

TEST_F(Race, InvitesOnlyOnceADay)
{
    Start();
    Win(bigTable);
    EXPECT_EQ(game.Count("RaceLeaderboard"), 1) << "at the table";
    game.Wait("Results/Race/RaceBanner/Join", 60);
    game.Run(5);
    EXPECT_EQ(game.Count("RaceLeaderboard"), 1) << "and none beside the results";
    BackToLobby();
    Win(bigTable);
    EXPECT_EQ(game.Count("RaceLeaderboard"), 0);
    BackToLobby();
    ComeBackAfter(24 * 3600);
    Win(bigTable);
    EXPECT_EQ(game.Count("RaceLeaderboard"), 1);
}

TEST_F(Race, EndsBesideTheResults)
{
    Start();
    JoinFromTheShelf();
    ChangeRace("items", 2);
    ChangeRivals("times", engine::data::Json::Array());
    Win(bigTable);
    game.Wait("Results/Race/RaceBanner", 60);
    ChangeRace("end", UnixTime() + 5);
    RummyRaceController::Instance()->GetRacePlan();
    game.Run(2);
    ChangeRivals("balance", 4); // Until now the player was the first.
    game.Wait("RaceBanner/Finished", 10);
}

TEST_F(Race, IsJoinedFromABanner)
{
    Start();
    game.Wait("Buttons/Race/State/Join");
    const auto zone = std::make_shared<common::IMSInteractionZone>();
    zone->action.id = common::IMSController::ACTION_OPEN_RACE_POPUP;
    common::IMSController::Instance()->ExecuteAction(zone, 0);
    game.Wait("RacePopup/Searching");
}

TEST_F(Race, TellsOnceOfARequestThatFails)
{
    Start();
    game.IgnoreErrors("Race Server");
    game.Wait("Buttons/Race/State/Join");
    const auto fail = [this](const std::string& command) {
        server.Inject(
            {.where = "/services/race/" + command, .reply = "{\"" + command + R"(":{"sts":"F","eNr":5}})"});
    };
    fail("assignUserToRace");
    game.Click(button);
    game.Wait("GenericMessagePopup", "Whoops!*", 20);
    Save("failed");
    game.Click("GenericMessagePopup/[Close]");
    game.WaitGone("GenericMessagePopup");
    game.Click("RacePopup/Join/Join");
    game.Click("Introduction/Panel/OK");
    game.Click("RacePopup/CloseButton");
    game.WaitGone("RacePopup");

    fail("getUserPlanProgress");
    game.Click(button);
    game.Click("GenericMessagePopup/[Close]");
    game.WaitGone("GenericMessagePopup");
    player.Join(smallTable, {.firstMover = server::North});
    player.WaitForTurn();
    game.Run(5);
    EXPECT_FALSE(game.IsVisible("RacePopup"));
    rummy::MatchEnding::Instance()->SendQuitGameCommand();
    BackToLobby();

    ChangeRace("items", winsToReach);
    ChangeRace("finish", Account().records["race"]["start"]);
    fail("collectPrize");
    game.Click(button);
    game.Click("RacePopup/Collection/Collect");
    game.Click("GenericMessagePopup/[Close]");
    game.Click("RacePopup/Collection/Collect");
    game.WaitGone("RacePopup", 20);
}

TEST_F(Race, ObeysItsTesters)
{
    Start();
    JoinFromTheShelf();
    foundation::TestTools::SwitchOn();
    foundation::TestTools::Confirm(true);
    const auto panel = engine::Template::Find("race/RaceCheats")->Make();
    const auto enter = [this](const std::string& field, const std::string& text) {
        game.Click("RaceCheats/" + field);
        game.Type(text);
        game.Click("RaceCheats/Set" + field);
        game.Run(1);
    };
    enter("Items", "3");
    EXPECT_EQ(RummyRaceController::Instance()->TryGetRacer(0)->position, 1);
    enter("Rivals", "4, 2 ,1, 0");
    EXPECT_EQ(RummyRaceController::Instance()->TryGetRacer(0)->position, 2);
    game.Screenshot("cheats");
    game.Click("RaceCheats/Lose");
    game.Run(1);
    EXPECT_EQ(RummyRaceController::Instance()->raceStatus(), features::race::RaceStatus::Completed);
    game.Click("RaceCheats/Purge");
    game.Wait("Buttons/Race/State/Join");
    game.Click("RaceCheats/CloseButton");
    game.WaitGone("RaceCheats");
}

TEST_F(Race, DrawsTheNamesOfOthersAsTheyAre)
{
    Start();
    JoinFromTheShelf();
    ChangeRivals("name", "<size=90>Bigfoot of the Fell");
    ChangeRivals("avatar", "{broken");
    game.Click(button);
    game.Wait("Lane1/Tag/Name", "<size=90>Bigfoot of the Fell");
    game.Run(3);
    Save("names");
}

}
