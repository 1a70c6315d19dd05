// The daily mission, from its introduction to the last prize.
#include "support/MatchScenario.h"
#include "support/Prizes.h"
#include "support/Rummy51Player.h"
#include "support/ViewFrom.h"

#include "cardGames/missions/MissionController.h"
#include "cardGames/models/ModelManager.h"
#include "foundation/Wording.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "server/World.h"

namespace {

constexpr int ginTable = 310; // one round
constexpr int64_t buyIn = 1000;
constexpr int rummy51Table = 213; // the same
constexpr int highTable = 610;    // for ad-hoc missions: one round
constexpr int64_t highBuyIn = 10'000;
constexpr double hour = 3600;
// From the start of the clock, on a Friday noon, to a Monday.
constexpr double untilRamble = 70 * hour;
constexpr double untilErrands = 238 * hour;
constexpr double untilHarvestHome = 406 * hour;

class Missions : public MatchScenario {
protected:
    void Start(app::Setup setup = {.level = 8})
    {
        setup.isTester = true;
        setup.features = {"missions"};
        StartInLobby(setup);
    }
    // The running mission of a kind that data/missions.json names.
    server::Json Running(const char* kind) { return Account().records["missions"][kind]["mission"]; }
    // The first room of which every table costs as much.
    static std::string FirstRoomFor(int64_t buyIn)
    {
        for (const server::Json& room : server::ReadData("rooms.json")["rms"]) {
            bool counts = true;
            for (const server::Json& tab : room["tbs"])
                for (const server::Json& table : tab["tes"])
                    counts &= table["bICns"].Long() >= buyIn;
            if (counts)
                return room["nme"].Text();
        }
        return {};
    }
    // Puts other challenges into today's mission, and signs in again.
    void SetChallenges(const std::string& challenges)
    {
        server.Change(app::Driver::PlayerId, [&](server::Player& account) {
            server::Json run = account.records["missions"]["daily"];
            run.Set("mission", server::Json(run["mission"]).Set("chs", server::Json::Parse(challenges)));
            account.records["missions"].Set("daily", run);
        });
        ComeBackAfter(0);
    }
    void JoinGin() { Join(ginTable); }
    void Collect()
    {
        game.Click("DailyMissionPopup/[Collect]");
        game.Wait("AdHocMissionClaimPopup");
        game.WaitGone("AdHocMissionClaimPopup"); // It collects itself.
        game.Wait("DailyMissionPopup");
    }

    // Brings the running ad-hoc mission to this progress, and signs in again.
    void SetProgress(int type, int order, int progress)
    {
        game.Stop();
        server.Access([&](server::World& world) {
            using server::Json;
            server::Player& account = *world.players.Find(app::Driver::PlayerId);
            const Json missions = world.api.Run("/api/getChallenges", account, Json::Object());
            for (const Json& mission : missions["msns"])
                if (mission["mTe"].Int() == type)
                    world.api.Run("/api/cheatMission", account,
                                  Json::Object({{"mId", mission["mId"]}, {"oId", order}, {"cPs", progress}}));
        });
        game.Restart();
        WaitForLobby();
    }
    void WinAtHighTable()
    {
        Join(highTable);
        EndMatch();
    }
    void CollectPrize(const std::string& title)
    {
        game.Wait("AdHocMissionClaimPopup", title, 60);
        Save("prize-" + title.substr(1, 3));
        game.Key(engine::render::Key::Back); // collects, as the only button does
        game.WaitGone("AdHocMissionClaimPopup/" + std::string("[") + title + "]");
    }

    Rummy51Player rummy51Player{game};
};

TEST_F(Missions, AreIntroducedOnceAndGuideThePlayerToATable)
{
    Start({.level = 6, .seesIntroductions = true});
    game.Wait("DailyMissionLobbyFTUE");
    Save("introduction");
    game.Click("DailyMissionLobbyFTUE/Bubble");
    game.Wait("DailyMissionPopup/Guide/All");
    Save("guide");
    game.Click("Guide/All/Next");
    game.Wait("Guide/First");
    Save("guide-first");
    game.Click("DailyMissionPopup/[Play]");
    game.WaitGone("DailyMissionPopup");
    Save("tables");
    game.Wait("Icons/Missions");

    game.Click("Buttons/Missions");
    game.Wait("DailyMissionPopup");
    EXPECT_FALSE(game.IsVisible("Guide"));
}

TEST_F(Missions, TheirGuideCanBeLeft)
{
    Start({.level = 6, .seesIntroductions = true});
    game.Click("DailyMissionLobbyFTUE/Bubble");
    game.Click("Guide/All/Next");
    game.Wait("Guide/First");
    game.Click("DailyMissionPopup/CloseButton");
    game.WaitGone("DailyMissionPopup");
}

TEST_F(Missions, NobodyIsGuidedToATaskThatIsDone)
{
    Start({.level = 6, .seesIntroductions = true});
    game.Wait("DailyMissionLobbyFTUE");
    SetProgress(1, 1, 1'000'000);
    game.Click("Buttons/Missions");
    game.Wait("DailyMissionPopup");
    EXPECT_FALSE(game.IsVisible("Guide"));
    Collect();
    EXPECT_FALSE(game.IsVisible("Guide"));
    EXPECT_TRUE(game.CanClick("DailyMissionPopup/[Play]"));
}

TEST_F(Missions, ProgressAtTheTableAndPayTheirPrize)
{
    Start();
    EXPECT_FALSE(game.IsVisible("Buttons/Missions/Badge"));
    const int64_t before = Account().coins;
    player.Join(ginTable, {.firstMover = server::North});
    game.Wait("DailyMissionInGameView/Tooltip");
    Save("table");
    game.WaitGone("DailyMissionInGameView/Tooltip", 6);
    player.WaitForTurn();
    EXPECT_EQ(game.Text("DailyMissionInGameView/Count"), "0/1");
    EndMatch();
    game.Wait("DailyMissionInGameView/Badge", "1");
    game.Wait("DailyMissionInGameView/Tooltip");
    Save("results");
    WaitForControl();
    game.Click("DailyMissionInGameView");
    game.Wait("DailyMissionPopup/[Collect]");
    Save("completed");

    game.Click("DailyMissionPopup/[Collect]");
    game.Wait("AdHocMissionClaimPopup");
    Save("prize");
    game.WaitGone("AdHocMissionClaimPopup");
    game.Wait("DailyMissionPopup");
    Save("collected");
    EXPECT_EQ(Account().coins, before + buyIn + server::CoinsIn(Running("daily")["chs"][0]["gLt"]));
    game.Click("DailyMissionPopup/CloseButton");
    EXPECT_NE(game.Text("DailyMissionInGameView/Count"), "1/1") << "which was the task before";
    BackToLobby();
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 2);
}

TEST_F(Missions, CountMatchesOfRummy51AndAnnounceTheSuperMissionOnce)
{
    Start();
    SetChallenges(R"([
        {"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "A", "bet": 1000, "bOr": "N", "gLt": [{"gTe": "C", "quy": 500}]},
        {"oId": 2, "tId": 19, "thd": [2000], "uCPs": 1000, "cSs": "I", "bet": 1000, "bOr": "N", "gLt": [{"gTe": "C", "quy": 900}]},
        {"oId": 3, "tId": 2, "thd": [1], "uCPs": 0, "cSs": "L", "bet": 1000, "bOr": "N", "cBr": "S",
         "gLt": [{"gTe": "C", "quy": 4000}, {"gTe": "G", "quy": 5}]}])");
    game.Wait("Buttons/Missions/Progress", "50%");
    rummy51Player.Join(rummy51Table, {.firstMover = server::North});
    rummy51Player.PlayMatch();
    game.Wait("Results");
    BackToLobby();
    game.Wait("Buttons/Missions/Badge", "1");
    game.Click("Buttons/Missions");
    game.Wait("DailyMissionPopup/SuperUnlocked");
    Save("super");
    game.Click("DailyMissionPopup/SuperUnlocked");
    game.WaitGone("DailyMissionPopup/SuperUnlocked");
    Save("super-first");
    Collect();
    EXPECT_FALSE(game.IsVisible("DailyMissionPopup/SuperUnlocked"));
    game.Click("DailyMissionPopup/CloseButton");

    JoinGin();
    EndMatch();
    BackToLobby();
    game.Click("Buttons/Missions");
    Collect();
    game.Wait("DailyMissionPopup/Completed/Timer", "20:*");
    Save("all-done");
}

TEST_F(Missions, ChangeAtNineWithoutARestartAndAlwaysSayWhatToDo)
{
    Start();
    ComeBackAfter(20.98 * hour);
    game.Click("Buttons/Missions");
    game.Wait("DailyMissionPopup/Active/Timer", "00:0*");
    const std::string yesterdays = game.Text("DailyMissionPopup/Content");
    game.WaitUntil([&] { return game.Text("DailyMissionPopup/Content") != yesterdays; }, "new missions", 90);
    game.Wait("DailyMissionPopup/Active/Timer", "23:59:*");

    for (int i = 0; i < 5; ++i) {
        SCOPED_TRACE(i);
        ComeBackAfter(24 * hour);
        game.Click("Buttons/Missions");
        game.Wait("DailyMissionPopup/[Play]");
        EXPECT_EQ(game.Text("DailyMissionPopup/Content").find("N/A"), std::string::npos);
        Save("day-" + std::to_string(i));
    }
}

TEST_F(Missions, GiveTheBoardBackIfACollectionFails)
{
    Start();
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    const int64_t before = Account().coins;
    game.Click("Buttons/Missions");
    server.Inject(
        {.where = "/api/claimChallengePrize", .reply = R"({"claimChallengePrize": {"sts": "F", "eNr": 1}})"});
    game.Click("DailyMissionPopup/[Collect]");
    game.Click("MessagePopup/OK");
    Collect();
    EXPECT_EQ(Account().coins, before + 500);
}

TEST_F(Missions, StayClosedBelowTheirLevel)
{
    Start({.level = 5});
    EXPECT_EQ(game.Text("Buttons/Missions"), "Daily Missions\nLVL 6");
    ApproachNextLevel();
    JoinGin();
    EXPECT_FALSE(game.IsVisible("DailyMissionInGameView"));
    EndMatch();
    BackToLobby();
    game.Click("Buttons/Missions");
    game.Wait("DailyMissionPopup/[Play]");
}

TEST_F(Missions, AreAdvertisedWhileATaskIsOpen)
{
    Start({.level = 8, .campaigns = {"notice"}});
    SetChallenges(
        R"([{"oId": 1, "tId": 32, "thd": [4], "uCPs": 1, "cSs": "I", "bet": 1000, "bOr": "N", "pre": 500,
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    game.Wait("Notice/Title", "Win 4 rounds");
    EXPECT_EQ(game.Text("Notice/ProgressText"), "1/4");
    Save("notice");
    game.Click("Notice/actionBtn");
    game.Wait("DailyMissionPopup/[Play]");

    ComeBackAfter(68.98 * hour);
    game.Wait("Notice/EndsIn", "00:0*");
    game.WaitGone("Notice", 90); // at nine
    game.Run(3);                 // until the new mission has come

    SetChallenges(R"([{"oId": 1, "tId": 32, "thd": [4], "uCPs": 4, "cSs": "A", "bet": 1000, "bOr": "N"}])");
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("Notice"));
}

TEST_F(Missions, AreIntroducedBeforeTheyAreAdvertised)
{
    Start({.level = 8, .seesIntroductions = true, .campaigns = {"notice"}});
    game.Wait("DailyMissionLobbyFTUE");
    EXPECT_FALSE(game.IsVisible("Notice"));
}

// --- ad-hoc missions

TEST_F(Missions, OfPlayersOpenOnTheShelfAndPayAfterAMatch)
{
    Start({.level = 20, .coins = 100'000});
    ComeBackAfter(untilRamble);
    game.Wait("Ramble/AdHocMissionPopup/Mission"); // It is announced once.
    Save("popup");
    rummy::LobbyMainPanelView::Instance()->SetInitialWorldView(1); // where no table counts
    game.Click("Ramble/actionBtn");
    game.WaitGone("Ramble");
    game.Wait("Worlds/Room/Name", FirstRoomFor(Running("ramble")["chs"][0]["bet"].Long()));
    SetProgress(5, 1, 4);

    const int64_t before = Account().coins;
    player.Join(highTable, {.firstMover = server::North});
    player.WaitForTurn();
    game.Click("AdHocMissionInGameBanner/Mission");
    game.Wait("AdHocMissionInGameBanner/Tooltip", "Play 5 games*");
    Save("table");
    game.WaitGone("AdHocMissionInGameBanner/Tooltip", 5);
    EndMatch();
    CollectPrize("*One stage*");
    WaitForControl();
    game.Wait("AdHocMissionEndGameBanner/Stages", "Stage 2", 20);
    Save("results");
    BackToLobby();
    EXPECT_EQ(Account().coins, before + highBuyIn + server::CoinsIn(Running("ramble")["chs"][0]["gLt"]));
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 2);
    game.Click("Buttons/Challenge");
    game.Wait("Ramble/AdHocMissionPopup");
    game.Run(4);
    EXPECT_EQ(game.Text("Ramble/Done/Count"), "1");
    game.Screenshot("progress");
}

TEST_F(Missions, OfPlayersEndWithAPrizeThatWaitsUntilItIsCollected)
{
    Start({.level = 20, .coins = 100'000});
    ComeBackAfter(untilRamble);
    SetProgress(5, 3, 5);
    if (game.IsVisible("Ramble"))
        game.Click("Ramble/actionBtn");
    WinAtHighTable();
    game.Click("Results/Skip", 60);
    CollectPrize("*One stage*");
    game.Wait("AdHocMissionClaimPopup", "*whole mission*");
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(Running("ramble")["gLt"]);
    game.Restart(Exit::Kill);
    CollectPrize("*whole mission*");
    EXPECT_EQ(Account().coins, before + prize);
    game.Restart();
    WaitForLobby();
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("AdHocMissionClaimPopup"));
}

TEST_F(Missions, OfPlayersMarkTheirTablesEvenIfTheyAlsoAskForPurchases)
{
    Start({.level = 20});
    ComeBackAfter(untilHarvestHome);
    game.Wait("AdHocMissionPopup/Mission");
    game.Click("actionBtn");
    game.Wait("Table1/Icons/Challenge");
    Save("marks");
    SetProgress(4, 2, 0);
    game.Run(2);
    EXPECT_EQ(game.Count("Icons/Challenge"), 0) << "a purchase comes next";
}

TEST_F(Missions, OfCustomersCountPurchases)
{
    Start({.level = 20});
    ComeBackAfter(untilErrands);
    game.Wait("Errands/AdHocMissionPopup/Mission");
    Save("popup");
    game.Click("Errands/actionBtn");
    game.Wait("IMSCashierPopup");
    Save("store");
    EXPECT_EQ(game.Find("CashierItem1/BCIndicator")->Get<engine::ui::Image>()->Sprite()->Name(), "mark");
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(Running("errands")["chs"][0]["gLt"]);
    game.Click("CashierItem1/Button");
    game.Click("TestStoreDialog/Buy");
    game.Click("GoodsReceivedPopup/OK");
    CollectPrize("*Thank you for shopping*");
    const server::Json package = server::ReadData("store.json")["bPe"]["pks"][size_t(0)];
    EXPECT_EQ(Account().coins, before + server::CoinsIn(package["gLt"]) + prize);
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 5);
    game.Click("IMSCashierPopup/CloseButton"); // It has come back for the next purchase.
    game.WaitGone("IMSCashierPopup");
    game.Click("Buttons/Challenge");
    game.Wait("Errands/AdHocMissionPopup");
    game.Wait("Errands/Challenge/Stamp");
    EXPECT_EQ(game.Count("Errands/Challenge/Place"), 2) << "purchases are stamped";
    EXPECT_EQ(game.Text("Errands/Challenge[0]/Progress"), "1/1");
    game.Run(4);
    game.Screenshot("progress");
}

}
