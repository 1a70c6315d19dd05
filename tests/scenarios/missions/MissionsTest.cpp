// The daily mission, from its introduction to the last prize.
#include "support/ChangeReply.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"
#include "support/Rummy51Player.h"
#include "support/ViewFrom.h"

#include "cardGames/missions/MissionController.h"
#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "rummy/models/RummyModelManager.h"
#include "server/World.h"

namespace {

using namespace std::chrono_literals;

constexpr int ginTable = 310; // one round
// Also what a won match adds to the balance, which the sums below rely on.
constexpr int64_t buyIn = 1000;
constexpr int rummy51Table = 213; // the same
constexpr int highTable = 610;    // for ad-hoc missions: one round
constexpr int64_t highBuyIn = 10'000;
constexpr double hour = 3600;
// From the start of the clock, on a Friday noon, to a Monday.
constexpr double untilRamble = 70 * hour;
// Each of the later missions starts exactly one week, 168 hours, after the one before: 70, 238,
// 406.
constexpr double untilErrands = 238 * hour;
constexpr double untilHarvestHome = 406 * hour;

// Fixture for the daily mission and the ad-hoc ones. It sets missions up at the server, then signs
// in again so that the client reads them, and plays matches through the players for gin and Rummy
// 51.
class Missions : public MatchScenario {
protected:
    // Whatever the caller passes, the account is a tester and has the missions; the other settings
    // are kept.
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
            // A single table that is too cheap rules the room out: with tables for 500 and 2,000,
            // it does not count for 1,000. A room without tables would count.
            bool counts = true;
            for (const server::Json& tab : room["tbs"])
                for (const server::Json& table : tab["tes"])
                    counts &= table["bICns"].Long() >= buyIn;
            if (counts)
                return room["nme"].Text();
        }
        // Empty if no room qualifies.
        return {};
    }
    // Puts other challenges into today's mission, and signs in again.
    void SetChallenges(const std::string& challenges)
    {
        m_server.Change(app::Driver::playerId, [&](server::Player& account) {
            server::Json run = account.records["missions"]["daily"];
            // Only the challenges are exchanged. The mission keeps its id and its end, so tests
            // that depend on the time still work.
            run.Set("mission", server::Json(run["mission"]).Set("chs", server::Json::Parse(challenges)));
            account.records["missions"].Set("daily", run);
        });
        ComeBackAfter(0);
    }
    void JoinGin() { Join(ginTable); }
    // Claims from the board and accepts the prize. The board has to come back, so calls can follow
    // one another while there are prizes left.
    void Collect()
    {
        m_game.Click("DailyMissionPopup/[Collect]");
        m_game.Click("AdHocMissionClaimPopup/Collect");
        m_game.WaitGone("AdHocMissionClaimPopup");
        m_game.Wait("DailyMissionPopup");
    }

    // Brings the running ad-hoc mission to this progress, and signs in again.
    void SetProgress(int type, int order, int progress)
    {
        // The client is stopped while the server changes, and loads the new state when it starts.
        m_game.Stop();
        m_server.Access([&](server::World& world) {
            using server::Json;
            server::Player& account = *world.players.Find(app::Driver::playerId);
            // The cheat needs the mission's id, which is looked up by type in the current list.
            const Json missions = world.api.Run("/api/getChallenges", account, Json::Object());
            for (const Json& mission : missions["msns"])
                if (mission["mTe"].Int() == type)
                    world.api.Run("/api/cheatMission", account,
                                  Json::Object({{"mId", mission["mId"]}, {"oId", order}, {"cPs", progress}}));
        });
        m_game.Restart();
        WaitForLobby();
    }
    void WinAtHighTable()
    {
        Join(highTable);
        EndMatch();
    }
    // One match is missing to the first stage of the mission of players.
    void SitDownForTheFirstStage(int matchesBefore = 4)
    {
        Start({.level = 20, .coins = 100'000});
        ComeBackAfter(untilRamble);
        // Closes the announcement, which would otherwise lie over the lobby.
        m_game.Click("Ramble/actionBtn");
        SetProgress(5, 1, matchesBefore);
        m_player.Join(highTable, {.firstMover = server::North});
        m_player.WaitForTurn();
    }
    // Ends at the results, where the prize of the whole mission is offered.
    void FinishTheRamble()
    {
        Start({.level = 20, .coins = 100'000});
        ComeBackAfter(untilRamble);
        // The third stage is the last and lacks one match. Winning it completes the stage and the
        // mission together, so two prizes follow one another.
        SetProgress(5, 3, 5);
        // After signing in again the announcement may or may not be there.
        if (m_game.IsVisible("Ramble"))
            m_game.Click("Ramble/actionBtn");
        WinAtHighTable();
        m_game.Click("Results/Skip", 60);
        CollectPrize("*One stage*");
        m_game.Wait("AdHocMissionClaimPopup", "*Every stage*");
    }
    // Waits for a claim popup with this title and accepts it. The title is a pattern with an
    // asterisk at each end.
    void CollectPrize(const std::string& title)
    {
        m_game.Wait("AdHocMissionClaimPopup", title, 60);
        // Skips the asterisk and takes three letters: "*One stage*" is saved as "prize-One".
        Save("prize-" + title.substr(1, 3));
        m_game.Click("AdHocMissionClaimPopup/Collect");
        // Waits for the popup with this title and not for any, because the next prize may use the
        // same popup at once.
        m_game.WaitGone("AdHocMissionClaimPopup/" + std::string("[") + title + "]");
    }

    // Built on the base class's game, which exists before this member does.
    Rummy51Player m_rummy51Player{m_game};
};

TEST_F(Missions, AreIntroducedOnceAndGuideThePlayerToATable)
{
    Start({.level = 6, .seesIntroductions = true});
    m_game.Wait("DailyMissionLobbyFTUE");
    Save("introduction");
    m_game.Click("DailyMissionLobbyFTUE/Bubble");
    m_game.Wait("DailyMissionPopup/Guide/All");
    Save("guide");
    m_game.Click("Guide/All/Next");
    m_game.Wait("Guide/First");
    Save("guide-first");
    // The click both ends the guide and closes the board, so the player stands before the tables.
    m_game.Click("Guide"); // anywhere beside the button
    m_game.WaitGone("DailyMissionPopup");
    Save("tables");
    m_game.Wait("Icons/Missions");

    m_game.Click("Buttons/Missions");
    // On the second visit the board comes without the guide.
    m_game.Wait("DailyMissionPopup");
    EXPECT_FALSE(m_game.IsVisible("Guide"));
}

TEST_F(Missions, LeadToTheFirstRoomWhoseTablesCount)
{
    // The account has 500 coins, but the task only counts at tables for 1,000 or more.
    Start({.level = 8, .coins = 500});
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 0, "cSs": "I", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/Tables", "Buy-in of 1,000 or more");
    Save("board");
    m_game.Click("DailyMissionPopup/[Play]");
    m_game.WaitGone("DailyMissionPopup");
    // The expected room comes from the server's data, so the test does not fix its name. The
    // button leads to the room but seats nobody.
    m_game.Wait("Worlds/Room/Name", FirstRoomFor(1000));
    EXPECT_FALSE(m_game.IsVisible("SearchingForPlayerPopup"));
}

TEST_F(Missions, TheirGuideCanBeLeft)
{
    Start({.level = 6, .seesIntroductions = true});
    m_game.Click("DailyMissionLobbyFTUE/Bubble");
    m_game.Click("Guide/All/Next");
    m_game.Wait("Guide/First");
    // The guide is at its second step here, and the board's own button still has to work.
    m_game.Click("DailyMissionPopup/CloseButton");
    m_game.WaitGone("DailyMissionPopup");
}

TEST_F(Missions, NobodyIsGuidedToATaskThatIsDone)
{
    Start({.level = 6, .seesIntroductions = true});
    m_game.Wait("DailyMissionLobbyFTUE");
    // Completes the task and restarts the game in the middle of the introduction.
    SetProgress(1, 1, 1'000'000);
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup");
    EXPECT_FALSE(m_game.IsVisible("Guide"));
    Collect();
    // The next task can be played, yet collecting must not start the guide belatedly.
    EXPECT_FALSE(m_game.IsVisible("Guide"));
    EXPECT_TRUE(m_game.CanClick("DailyMissionPopup/[Play]"));
}

TEST_F(Missions, CanEndDuringAMatchThatAdvancesThem)
{
    Start();
    JoinGin();
    // The request that follows the match gets a failure, so the panel is left without fresh
    // missions. It must survive that and a click on it.
    m_server.Inject({.where = "/api/getChallenges", .reply = R"({"getChallenges":{"sts":"F","eNr":1}})"});
    EndMatch();
    m_game.Wait("DailyMissionInGameView/Tooltip");
    WaitForControl();
    m_game.Click("DailyMissionInGameView");
    m_game.Run(1);
    BackToLobby();
}

TEST_F(Missions, ProgressAtTheTableAndPayTheirPrize)
{
    Start();
    EXPECT_FALSE(m_game.IsVisible("Buttons/Missions/Badge"));
    const int64_t before = Account().coins;
    m_player.Join(ginTable, {.firstMover = server::North});
    m_game.Wait("DailyMissionInGameView/Tooltip");
    Save("table");
    m_game.WaitGone("DailyMissionInGameView/Tooltip", 6);
    m_player.WaitForTurn();
    // The match in progress does not count until it has ended.
    EXPECT_EQ(m_game.Text("DailyMissionInGameView/Count"), "0/1");
    EndMatch();
    m_game.Wait("DailyMissionInGameView/Badge", "1");
    m_game.Wait("DailyMissionInGameView/Tooltip");
    Save("results");
    WaitForControl();
    m_game.Click("DailyMissionInGameView");
    m_game.Wait("DailyMissionPopup/[Collect]");
    Save("completed");

    // Read before the claim, while this task is still the first in the list.
    const int64_t prize = server::CoinsIn(Running("daily")["chs"][0]["gLt"]);
    // Without the list of goods in the reply, the game has to show the prize from what it knows of
    // the task.
    m_server.Inject({.where = "/api/claimChallengePrize", // tells only the balance
                     .change = ChangeReply([](server::Json& reply) { reply.Remove("rGs"); })});
    m_game.Click("DailyMissionPopup/[Collect]");
    m_game.Wait("AdHocMissionClaimPopup/Showcase", common::wording::Amount(prize));
    Save("prize");
    m_game.Click("AdHocMissionClaimPopup/Collect");
    m_game.WaitGone("AdHocMissionClaimPopup");
    m_game.Wait("DailyMissionPopup");
    Save("collected");
    // The won match adds 1,000, the task its prize.
    EXPECT_EQ(Account().coins, before + buyIn + prize);
    m_game.Click("DailyMissionPopup/CloseButton");
    EXPECT_NE(m_game.Text("DailyMissionInGameView/Count"), "1/1") << "which was the task before";
    BackToLobby();
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 2);
}

TEST_F(Missions, TheirProgressStaysInSightWhenAnOfferLeavesTheStrip)
{
    Start({.level = 8, .campaigns = {"table-gift"}});
    JoinGin();
    EndMatch();
    WaitForControl();
    m_game.Wait("DailyMissionInGameView/Tooltip");
    // Withdraws the campaign's banner while the missions' tooltip is open beside it, so the panel
    // has to move and take its tooltip along.
    common::IMSController::Instance()->ParseIMSData(server::Json::Parse(R"({"rIZs": ["table-gift"]})"), true);
    m_game.WaitGone("TableGift");
    m_game.Run(0.02); // The panel moves into the gap in the next frame.
    const auto boundsOf = [this](const char* path) { return engine::Screen::BoundsOf(*m_game.Find(path)); };
    const auto tooltip = boundsOf("DailyMissionInGameView/Tooltip");
    EXPECT_EQ(tooltip.Right(), boundsOf("TableBanners/Strip").Right());
    EXPECT_LT(tooltip.Top(), boundsOf("TableBanners/Strip").y);
}

TEST_F(Missions, AMatchThatBeganInTimeStillCountsAfterTheirEnd)
{
    Start();
    const int64_t end = Running("daily")["ends"].Long();
    // Returns 75 seconds before the mission ends, enough to sit down in time.
    ComeBackAfter(double(end - engine::Clock::UnixSeconds()) - 75);
    m_player.Join(ginTable, {.firstMover = server::North});
    m_player.WaitForTurn();
    // Plays on until the mission has been over for 5 seconds.
    while (engine::Clock::UnixSeconds() < end + 5)
        m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("DailyMissionInGameView")) << "or the strip has a hole";
    Save("past-nine");
    EndMatch();
    BackToLobby();
    // The mission is gone from the board, so its prize comes with the next sign-in.
    ComeBackAfter(0);
    m_game.Wait("GeneralBonusPopup");
    Save("leftovers");
}

TEST_F(Missions, CountMatchesOfRummy51AndAnnounceTheSuperMissionOnce)
{
    Start();
    // The second task stands at 1,000 of 2,000 and one match of Rummy 51 completes it. The third
    // is the super mission, locked until then.
    SetChallenges(R"([
        {"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "A", "bet": 1000, "bOr": "N", "gLt": [{"gTe": "C", "quy": 500}]},
        {"oId": 2, "tId": 19, "thd": [2000], "uCPs": 1000, "cSs": "I", "bet": 1000, "bOr": "N", "gLt": [{"gTe": "C", "quy": 900}]},
        {"oId": 3, "tId": 2, "thd": [1], "uCPs": 0, "cSs": "L", "bet": 1000, "bOr": "N", "cBr": "S",
         "gLt": [{"gTe": "C", "quy": 4000}, {"gTe": "G", "quy": 5}]}])");
    m_game.Wait("Buttons/Missions/Progress", "50%");
    m_rummy51Player.Join(rummy51Table, {.firstMover = server::North});
    m_rummy51Player.PlayMatch();
    m_game.Wait("Results");
    BackToLobby();
    m_game.Wait("Buttons/Missions/Badge", "1");
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/SuperUnlocked");
    Save("super");
    // A click puts the announcement away; it must not return after the prize has been collected.
    m_game.Click("DailyMissionPopup/SuperUnlocked");
    m_game.WaitGone("DailyMissionPopup/SuperUnlocked");
    Save("super-first");
    Collect();
    EXPECT_FALSE(m_game.IsVisible("DailyMissionPopup/SuperUnlocked"));
    m_game.Click("DailyMissionPopup/CloseButton");

    JoinGin();
    EndMatch();
    BackToLobby();
    m_game.Click("Buttons/Missions");
    Collect();
    // The mission changes at nine in the morning, 21 hours after the start at noon, and the
    // matches have used up some of the first hour.
    m_game.Wait("DailyMissionPopup/Completed/Timer", "20:*");
    Save("all-done");
}

TEST_F(Missions, ChangeAtNineWithoutARestartAndAlwaysSayWhatToDo)
{
    Start();
    // 20.98 hours after noon it is 72 seconds before nine.
    ComeBackAfter(20.98 * hour);
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/Active/Timer", "00:0*");
    // Kept to recognise the change, since the texts of the new tasks are not known here.
    const std::string yesterdays = m_game.Text("DailyMissionPopup/Content");
    m_game.IgnoreErrors("HTTP status 503");
    // The server refuses the list again and again, so the board stays at its renewal until the
    // faults are cleared.
    m_server.Inject({.where = "/api/getChallenges", .times = 99, .status = 503});
    m_game.Wait("DailyMissionPopup/Renewal", 90);
    m_game.Run(5); // in which it asks in vain
    m_server.ClearFaults();
    m_game.WaitUntil([&] { return m_game.Text("DailyMissionPopup/Content") != yesterdays; }, "new missions",
                     90);
    m_game.Wait("DailyMissionPopup/Active/Timer", "23:59:*");
    EXPECT_FALSE(m_game.IsVisible("MessagePopup")) << "no prize was left";

    // On five days in a row each task must have a text; "N/A" would mean a kind of task without
    // one.
    for (int i = 0; i < 5; ++i) {
        SCOPED_TRACE(i);
        ComeBackAfter(24 * hour);
        m_game.Click("Buttons/Missions");
        m_game.Wait("DailyMissionPopup/[Play]");
        EXPECT_EQ(m_game.Text("DailyMissionPopup/Content").find("N/A"), std::string::npos);
        Save("day-" + std::to_string(i));
    }
}

TEST_F(Missions, APrizeThatIsLeftComesWithTheNextVisit)
{
    Start();
    ComeBackAfter(20.98 * hour);
    // The task is already complete, but its prize is left on the board while the last minute runs
    // out.
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    const int64_t before = Account().coins;
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/[Collect]");
    m_game.Wait("MessagePopup", "*come with your next visit.", 90);
    Save("end");
    m_game.Click("MessagePopup/OK");
    // The board goes on to the new mission by itself; the old prize is not on it any more.
    m_game.Wait("DailyMissionPopup/[Play]", 20);
    ComeBackAfter(0);
    m_game.Click("GeneralBonusPopup/Collect");
    m_game.WaitUntil([&] { return Account().coins == before + 500; }, "the prize");
}

TEST_F(Missions, GiveTheBoardBackIfACollectionFails)
{
    Start();
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    const int64_t before = Account().coins;
    m_game.Click("Buttons/Missions");
    // The first claim is refused, and the board must offer the prize again. The second claim pays,
    // so the balance rises by 500 once.
    m_server.Inject(
        {.where = "/api/claimChallengePrize", .reply = R"({"claimChallengePrize": {"sts": "F", "eNr": 1}})"});
    m_game.Click("DailyMissionPopup/[Collect]");
    m_game.Click("MessagePopup/OK");
    Collect();
    EXPECT_EQ(Account().coins, before + 500);
}

TEST_F(Missions, ShowThePrizesOfOtherServers)
{
    Start();
    // The first task lists goods of many types, the second only one of a type the game does not
    // know. The board must show the first and ignore the claim of the second.
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 0, "cSs": "I", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 7}, {"gTe": "PP", "quy": 6},
                               {"gTe": "T", "quy": 2}, {"gTe": "MR", "quy": 5}, {"gTe": "PR", "quy": 5},
                               {"gTe": "BB", "id": 1, "quy": 2}, {"gTe": "K", "cQy": 3, "quy": 1}]},
                      {"oId": 2, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "NEW", "quy": 1}]}])");
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/Coins", "*5,000");
    m_game.Click("DailyMissionPopup/[Collect]");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("AdHocMissionClaimPopup")) << "the game knows nothing of this prize";
}

TEST_F(Missions, OfferAPrizeAlsoWhileNoneRuns)
{
    Start();
    // The list holds no running mission but a prize that waits. It is given nine times, so the
    // requests after the match see the same.
    m_server.Inject({.where = "/api/getChallenges", .times = 9, .reply = R"({"getChallenges": {"sts": "S",
        "msns": [], "mAGs": [{"mId": 7, "mTe": 5, "gLt": [{"gTe": "C", "quy": 500}]}]}})"});
    // Makes the client ask at once, before it sits down.
    cardGames::MissionController::Instance()->RefreshDailyMission();
    JoinGin();
    EndMatch();
    m_game.Wait("AdHocMissionClaimPopup", "*500*");
}

TEST_F(Missions, OfferTheNextPrizeAlsoIfAMessageHasCoveredTheFirst)
{
    Start();
    // Two prizes come with one sign-in and are offered one after the other.
    m_server.Inject({.where = "/api/login",
                     .change = ChangeReply([](server::Json& reply) {
                         reply.Set("mAGs", server::Json::Parse(
                                               R"([{"mId": 7, "mTe": 5, "gLt": [{"gTe": "C", "quy": 500}]},
                                                   {"mId": 8, "mTe": 5, "gLt": [{"gTe": "C", "quy": 900}]}])"));
                     })});
    m_server.Inject({.where = "/api/claimMissionPrize", // collected on another device
                     .reply = R"({"claimMissionPrize": {"sts": "F", "eNr": 802}})"});
    ComeBackAfter(0);
    m_game.Wait("AdHocMissionClaimPopup", "*500*");
    // The message lies over the first prize, which has to return when it is closed.
    common::PopupManager::Instance()->ShowMessagePopup("News", common::PopupManager::AddMode::ShowAndKeep);
    m_game.Run(1);
    m_game.Click("MessagePopup[News]/OK");
    // This claim fails since the prize is already taken. The queue must move on to the 900 coins
    // all the same.
    m_game.Click("AdHocMissionClaimPopup/Collect");
    m_game.Wait("AdHocMissionClaimPopup", "*900*");
}

TEST_F(Missions, TwoOfADayPayTheirOwnPrizes)
{
    Start();
    // Puts a second daily mission before the account's own. Its single task is unfinished, so a
    // claim with the wrong mission's id would not bring the 500 coins.
    const auto addAnother = ChangeReply([](server::Json& reply) {
        server::Json missions = server::Json::Parse(R"([{"mId": "1", "mTe": 1, "mSs": "I", "eDIl": 9000,
            "chs": [{"oId": 1, "tId": 1, "thd": [3], "cSs": "I"}]}])");
        for (const server::Json& mission : reply["msns"])
            missions.Add(mission);
        reply.Set("msns", missions);
    });
    // Both requests carry the list, so both have to be changed, or the second mission would vanish
    // with the next refresh.
    for (const char* where : {"/api/login", "/api/getChallenges"})
        m_server.Inject({.where = where, .times = 99, .change = addAnother});
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    const int64_t before = Account().coins;
    m_game.Click("Buttons/Missions");
    Collect();
    EXPECT_EQ(Account().coins, before + 500);
}

TEST_F(Missions, OneOfADayHidesNoOtherOneWhenItEnds)
{
    Start();
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    // -1 is a mission that has already ended when it arrives, 30 one that ends while the board is
    // open. Each comes once before and once after the account's own.
    for (const int secondsLeft : {-1, 30}) {
        for (const bool isFirst : {true, false}) {
            // The four sums differ, 0, -1, 31 and 30, so a failure names its round.
            SCOPED_TRACE(secondsLeft + isFirst);
            const auto addAnother = ChangeReply([=](server::Json& reply) {
                // The braces of the JSON are doubled because Format reads single ones as places;
                // only {0} is replaced.
                const server::Json another = server::Json::Parse(engine::data::Format(
                    R"({{"mId": "1", "mTe": 1, "mSs": "I", "eDIl": {0},
                         "chs": [{{"oId": 1, "tId": 1, "thd": [3], "cSs": "I"}}]}})",
                    secondsLeft));
                const server::Json own = reply["msns"][size_t(0)];
                reply.Set("msns", server::Json::Array({isFirst ? another : own, isFirst ? own : another}));
            });
            for (const char* where : {"/api/login", "/api/getChallenges"})
                m_server.Inject({.where = where, .times = 99, .change = addAnother});
            ComeBackAfter(0);
            m_game.Click("Buttons/Missions");
            // One second longer than the longer of the two missions lasts.
            m_game.Run(31);
            // The timer belongs to the account's own mission, which has more than 20 hours left.
            m_game.Wait("DailyMissionPopup/Active/Timer", "2*:*");
            EXPECT_TRUE(m_game.CanClick("DailyMissionPopup/[Collect]"));
            EXPECT_FALSE(m_game.IsVisible("DailyMissionPopup/[Play]"));
            m_game.Click("DailyMissionPopup/CloseButton");
            EXPECT_TRUE(m_game.IsVisible("Buttons/Missions/Badge"));
            // The next round injects its own replies, and these would still be in force.
            m_server.ClearFaults();
        }
    }
}

TEST_F(Missions, TheNextOnesFollowTwoThatEndTogether)
{
    Start();
    const auto two = ChangeReply([](server::Json& reply) {
        reply.Set("msns", server::Json::Parse(R"([
            {"mId": "1", "mTe": 1, "mSs": "A", "eDIl": 30,
             "chs": [{"oId": 1, "tId": 1, "thd": [3], "cSs": "A"}]},
            {"mId": "2", "mTe": 1, "mSs": "I", "eDIl": 30,
             "chs": [{"oId": 1, "tId": 1, "thd": [3], "cSs": "I"}]}])"));
    });
    // Only the sign-in is changed. When both missions have run out after 30 seconds, the next
    // request gets the server's real list.
    m_server.Inject({.where = "/api/login", .change = two});
    ComeBackAfter(0);
    m_game.Click("Buttons/Missions");
    m_game.Run(40);
    m_game.Wait("DailyMissionPopup/Active/Timer", "*:*:*");
}

TEST_F(Missions, EachSuperMissionPays)
{
    Start();
    SetChallenges(R"([
        {"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "A", "bet": 1000, "bOr": "N", "gLt": []},
        {"oId": 2, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N", "cBr": "S",
         "gLt": [{"gTe": "C", "quy": 500}]},
        {"oId": 3, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N", "cBr": "S",
         "gLt": [{"gTe": "C", "quy": 900}]}])");
    const int64_t before = Account().coins;
    m_game.Click("Buttons/Missions");
    // The button is found by the mission's id and the challenge's order, so the third task is
    // collected before the second.
    m_game.Click("DailyMissionPopup/" + Running("daily")["mId"].Text() + "_3/[Collect]");
    m_game.Click("AdHocMissionClaimPopup/Collect");
    m_game.WaitGone("AdHocMissionClaimPopup");
    Collect();
    // 500 and 900 coins; the first task, already collected, has no prize.
    EXPECT_EQ(Account().coins, before + 1400);
}

TEST_F(Missions, APrizeThatComesLateDoesNotCoverTheCards)
{
    Start();
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    m_game.Click("Buttons/Missions");
    // The reply takes 12 seconds, long enough to close the board and sit down at a table.
    m_server.Inject({.where = "/api/claimChallengePrize", .delay = std::chrono::seconds(12)});
    m_game.Click("DailyMissionPopup/[Collect]");
    m_game.Run(0.5);
    m_game.Click("DailyMissionPopup/CloseButton");
    m_game.WaitGone("DailyMissionPopup");
    JoinGin();
    // Read after joining, so that only the late prize changes the balance from here on.
    const int64_t before = Account().coins;
    m_server.Inject({.where = "/api/getChallenges", .delay = std::chrono::seconds(10)});
    m_game.WaitUntil([&] { return Account().coins == before + 500; }, "the prize");
    m_game.Run(1);
    // The chat can be clicked, so no prize popup lies over the table.
    EXPECT_TRUE(m_game.CanClick("OpenChat"));
}

TEST_F(Missions, APrizeThatComesLateIsCreditedOnce)
{
    Start();
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 1, "cSs": "C", "bet": 1000, "bOr": "N",
                       "gLt": [{"gTe": "G", "quy": 5}]}])");
    // The first claim is still unanswered when the loop claims the same prize again.
    m_server.Inject({.where = "/api/claimChallengePrize", .delay = std::chrono::seconds(6)});
    for (int i = 0; i < 2; ++i) {
        m_game.Click("Buttons/Missions");
        m_game.Click("DailyMissionPopup/[Collect]");
        m_game.Click("DailyMissionPopup/CloseButton");
        m_game.WaitGone("DailyMissionPopup");
    }
    m_game.Run(10);
    // One credit of 5 gems gives 55; a second one would make it 60.
    EXPECT_EQ(Account().gems, 55);
    ExpectBalancesOfServer();
}

TEST_F(Missions, StayClosedBelowTheirLevel)
{
    Start({.level = 5});
    EXPECT_EQ(m_game.Text("Buttons/Missions"), "Daily Missions\nLevel 6");
    // The match then lifts the player from level 5 to 6, where the missions open.
    ApproachNextLevel();
    JoinGin();
    // The level is reached only with the end of the match, so the table shows no missions yet.
    EXPECT_FALSE(m_game.IsVisible("DailyMissionInGameView"));
    EndMatch();
    BackToLobby();
    m_game.Click("OverlayTableUnlocked");
    m_game.Click("Buttons/Missions");
    m_game.Wait("DailyMissionPopup/[Play]");
}

TEST_F(Missions, AreAdvertisedWhileATaskIsOpen)
{
    Start({.level = 8, .campaigns = {"notice"}});
    SetChallenges(
        R"([{"oId": 1, "tId": 32, "thd": [4], "uCPs": 1, "cSs": "I", "bet": 1000, "bOr": "N", "pre": 500,
                       "gLt": [{"gTe": "C", "quy": 500}]}])");
    m_game.Wait("Notice/Title", "Win 4 rounds");
    // The threshold is 4 and the progress 1.
    EXPECT_EQ(m_game.Text("Notice/ProgressText"), "1/4");
    Save("notice");
    m_game.Click("Notice/actionBtn");
    m_game.Wait("DailyMissionPopup/[Play]");

    // 48 hours after 20.98, so again 72 seconds before nine.
    ComeBackAfter(68.98 * hour);
    m_game.Wait("Notice/EndsIn", "00:0*");
    m_game.WaitGone("Notice", 90); // at nine
    m_game.Run(3);                 // until the new mission has come

    // The same task, now done and collected: nothing is open, so there is nothing to advertise.
    SetChallenges(R"([{"oId": 1, "tId": 32, "thd": [4], "uCPs": 4, "cSs": "A", "bet": 1000, "bOr": "N"}])");
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("Notice"));
}

TEST_F(Missions, AreIntroducedBeforeTheyAreAdvertised)
{
    Start({.level = 8, .seesIntroductions = true, .campaigns = {"notice"}});
    m_game.Wait("DailyMissionLobbyFTUE");
    // The account qualifies for both, and the introduction goes first.
    EXPECT_FALSE(m_game.IsVisible("Notice"));
}

// --- ad-hoc missions

TEST_F(Missions, OfPlayersOpenOnTheShelfAndPayAfterAMatch)
{
    Start({.level = 20, .coins = 100'000});
    ComeBackAfter(untilRamble);
    m_game.Wait("Ramble/AdHocMissionPopup/Mission"); // It is announced once.
    Save("popup");
    m_game.Click("Ramble/actionBtn");
    m_game.WaitGone("Ramble");
    // One match is missing to the first stage, which takes 5.
    SetProgress(5, 1, 4);

    const int64_t before = Account().coins;
    m_player.Join(highTable, {.firstMover = server::North});
    m_player.WaitForTurn();
    m_game.Click("AdHocMissionInGameBanner/Mission");
    m_game.Wait("AdHocMissionInGameBanner/Tooltip", "Play 5 matches*");
    Save("table");
    m_game.WaitGone("AdHocMissionInGameBanner/Tooltip", 5);
    EndMatch();
    CollectPrize("*One stage*");
    WaitForControl();
    m_game.Wait("AdHocMissionEndGameBanner/Stages", "Stage 2", 20);
    Save("results");
    BackToLobby();
    // The win at the high table adds 10,000, the stage its own prize.
    EXPECT_EQ(Account().coins, before + highBuyIn + server::CoinsIn(Running("ramble")["chs"][0]["gLt"]));
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 2);
    m_game.Click("Buttons/Challenge");
    m_game.Wait("Ramble/AdHocMissionPopup");
    m_game.Run(4);
    EXPECT_EQ(m_game.Text("Ramble/Done/Count"), "1");
    m_game.Screenshot("progress");
}

TEST_F(Missions, OfPlayersCountAMatchAsSeenWhenThePlayerGoesOnAtOnce)
{
    // Starts with 1 match, so this one makes 2 of 5 and no prize interrupts the results.
    SitDownForTheFirstStage(1);
    EndMatch();
    WaitForControl();
    m_game.Wait("AdHocMissionEndGameBanner/Stages");
    // The player leaves while the bar is still moving. The match must count as seen nevertheless,
    // or the lobby would show the same progress again.
    m_game.Run(0.7); // The bar fills for longer.
    BackToLobby();
    const auto missions = cardGames::MissionController::Instance();
    EXPECT_EQ(
        missions->GetLastViewedAdHocMission(*missions->GetAdHocMission())->GetActiveChallenge()->progress, 2);
}

TEST_F(Missions, OfPlayersPayAlsoIfThePlayerBuysSomethingAtTheResults)
{
    SitDownForTheFirstStage();
    EndMatch();
    m_game.Click("Results/SkipButton");
    m_game.Click("BuyCoins");
    m_game.WaitUntil([] { return common::PopupManager::Instance()->IsActive("AdHocMissionClaimPopup"); },
                     "the prize, which waits for the store to close");
    // Buys while the prize is waiting. It may appear only after the store and its receipt are done
    // with.
    m_game.Click("CashierItem1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("GoodsReceivedPopup/OK");
    CollectPrize("*One stage*");
    WaitForControl();
}

TEST_F(Missions, OfPlayersNameTheLevelThatOpensThem)
{
    Start({.level = 17});
    m_game.Wait("Buttons/Challenge/Lock/Level", "Level 18");
}

TEST_F(Missions, OfPlayersCountTheMatchInWhichTheyEnd)
{
    Start({.level = 20, .coins = 100'000});
    ComeBackAfter(untilRamble);
    m_game.Click("Ramble/actionBtn");
    SetProgress(5, 1, 4);
    // Computed anew at each call, because the clock goes on between them.
    const auto secondsLeft = [this] {
        return double(Running("ramble")["ends"].Long() - engine::Clock::UnixSeconds());
    };
    ComeBackAfter(secondsLeft() - 60);
    m_player.Join(highTable, {.firstMover = server::North});
    m_player.WaitForTurn();
    // One second past the end, with the match still running.
    m_game.Run(secondsLeft() + 1);
    m_game.Click("AdHocMissionInGameBanner/Mission");
    m_game.Wait("Tooltip/Challenge");

    // The next login needn't list it any more.
    m_server.Inject(
        {.where = "/api/login", .change = ChangeReply([](server::Json& reply) {
                                    reply.Set("msns", server::Json::Array({server::Json(reply["msns"][0])}));
                                })});
    m_game.IgnoreErrors("a challenge that the player does not have");
    // The game is killed during the match and must find its way back to the table, although the
    // mission is now over and missing from the list.
    m_game.Restart(Exit::Kill);
    m_player.WaitForTurn();
    EndMatch();
    CollectPrize("*One stage*");
    BackToLobby();
    ExpectBalancesOfServer();
}

TEST_F(Missions, OfPlayersEndWithAPrizeThatWaitsUntilItIsCollected)
{
    FinishTheRamble();
    // The first stage prize has been paid by now; that of the whole mission has not.
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(Running("ramble")["gLt"]);
    m_game.Restart(Exit::Kill); // before the results have ended, so they are shown again
    CollectPrize("*One stage*");
    m_game.Wait("AdHocMissionClaimPopup", "*Every stage*");
    // Back closes the offer without claiming it.
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("AdHocMissionClaimPopup");
    BackToLobby();
    m_game.Restart();
    // The stage's popup was accepted a second time but paid nothing more, and the closed offer
    // paid nothing yet.
    EXPECT_EQ(Account().coins, before);
    CollectPrize("*Every stage*");
    ExpectBalancesOfServer();
    EXPECT_EQ(Account().coins, before + prize);
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("AdHocMissionClaimPopup"));
    // The mission is over and its prize collected, so the shelf has no button for it either.
    EXPECT_FALSE(m_game.IsVisible("Buttons/Challenge"));
}

TEST_F(Missions, OfPlayersOfferAPrizeThatWasClosedAgainInTheLobby)
{
    FinishTheRamble();
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("AdHocMissionClaimPopup");
    WaitForControl();
    // Closing the offer at the results only puts it off: the lobby makes it again.
    m_game.Click("Controls/Lobby");
    CollectPrize("*Every stage*");
    ExpectBalancesOfServer();
}

TEST_F(Missions, OfPlayersPayOnceAlsoIfAnOlderListArrivesDuringTheClaim)
{
    FinishTheRamble();
    m_server.Inject({.where = "/api/getChallenges", .travel = 1s});
    m_server.Inject({.where = "/api/claimMissionPrize", .travel = 3s});
    // The list is requested before the claim, so it still names the prize. It arrives after 1
    // second, the claim's answer after 3, and it must not bring the offer back.
    cardGames::MissionController::Instance()->RefreshDailyMission();
    CollectPrize("*Every stage*");
    BackToLobby();
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("AdHocMissionClaimPopup"));
}

TEST_F(Missions, OfPlayersMarkTheirTablesEvenIfTheyAlsoAskForPurchases)
{
    Start({.level = 20});
    ComeBackAfter(untilHarvestHome);
    m_game.Wait("AdHocMissionPopup/Mission");
    m_game.Click("HarvestHome/closeBtn");
    m_game.Wait("Table1/Icons/Challenge");
    Save("marks");
    // The second challenge is a purchase, which no table can advance, so the marks have to go.
    SetProgress(4, 2, 0);
    m_game.Run(2);
    EXPECT_EQ(m_game.Count("Icons/Challenge"), 0) << "a purchase comes next";
}

TEST_F(Missions, ThatWaitForAPurchaseStandOnlyBesideTheResultsThatLedToIt)
{
    Start({.level = 20, .coins = 100'000});
    ComeBackAfter(untilHarvestHome);
    // One match is missing to the first stage, after which a purchase is due.
    SetProgress(4, 1, 3);
    // The first match completes the stage and has the banner beside its results. The second
    // advances nothing, so there the banner must be absent.
    for (const bool isLastOfStage : {true, false}) {
        WinAtHighTable();
        if (isLastOfStage)
            CollectPrize("*One stage*");
        WaitForControl();
        if (isLastOfStage)
            m_game.Wait("AdHocMissionEndGameBanner/Stages", "Stage 2", 20);
        m_game.Run(2);
        Save(isLastOfStage ? "stage-results" : "later-results");
        EXPECT_EQ(m_game.IsVisible("AdHocMissionEndGameBanner"), isLastOfStage);
        BackToLobby();
    }
}

TEST_F(Missions, WithMatchesCountWhatIsPaidWithGems)
{
    Start({.level = 20, .gems = 100});
    ComeBackAfter(untilHarvestHome);
    m_game.Click("HarvestHome/actionBtn"); // sells nothing yet
    m_game.WaitGone("HarvestHome");
    // Skips the matches, so that the purchase comes next.
    SetProgress(4, 2, 0);
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    // Closes whatever has opened after the restart, since the test wants to come to the offer
    // through the button on the shelf.
    while (common::PopupManager::Instance()->IsPopupShown()) {
        m_game.Key(engine::render::Key::Back);
        m_game.Run(1);
    }
    const auto news =
        server::Json::Parse(R"({"iZMp": {"news": {"acn": {"id": 4}, "chn": ["harvest-home-swap"]}}})");
    common::IMSController::Instance()->ParseIMSData(news, false); // It leads to the same offer, but is over.
    const int64_t before = Account().coins;
    // The purchase is the second challenge, at index 1.
    const int64_t prize = server::CoinsIn(Running("harvest-home")["chs"][1]["gLt"]);
    m_game.Click("Buttons/Challenge");
    m_game.Click("HarvestHome/actionBtn");
    // The swap is paid with gems and counts as the purchase the mission asks for.
    m_game.Click("GemSwap/Item_1/Button");
    m_game.Wait("GoodsReceivedPopup");
    Save("prize-for-gems");
    m_game.Click("GoodsReceivedPopup/OK");
    CollectPrize("*One stage*");
    // The swap itself brings no coins, so only the prize shows in the balance.
    EXPECT_EQ(Account().coins, before + prize);
    m_game.Wait("Header/CoinBox/CoinsText", foundation::wording::Amount(Account().coins), 5);
}

TEST_F(Missions, OfCustomersCountPurchases)
{
    Start({.level = 20});
    ComeBackAfter(untilErrands);
    m_game.Wait("Errands/AdHocMissionPopup/Mission");
    Save("popup");
    m_game.Click("Errands/actionBtn");
    m_game.Wait("IMSCashierPopup");
    Save("store");
    // Packages that count for the mission carry this sprite.
    EXPECT_EQ(m_game.Find("CashierItem1/BCIndicator")->Get<engine::ui::Image>()->Sprite()->Name(), "mark");
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(Running("errands")["chs"][0]["gLt"]);
    m_game.Click("CashierItem1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("GoodsReceivedPopup/OK");
    CollectPrize("*Thank you for shopping*");
    // The first package of the store's data is the one bought as CashierItem1.
    const server::Json package = server::ReadData("store.json")["bPe"]["pks"][size_t(0)];
    // The coins of the package and the prize of the first challenge are both credited.
    EXPECT_EQ(Account().coins, before + server::CoinsIn(package["gLt"]) + prize);
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 5);
    m_game.Click("IMSCashierPopup/CloseButton"); // It has come back for the next purchase.
    m_game.WaitGone("IMSCashierPopup");
    m_game.Click("Buttons/Challenge");
    m_game.Wait("Errands/AdHocMissionPopup");
    m_game.Wait("Errands/Challenge/Stamp");
    EXPECT_EQ(m_game.Count("Errands/Challenge/Place"), 2) << "purchases are stamped";
    // The first purchase is finished, and a stamp marks it.
    EXPECT_EQ(m_game.Text("Errands/Challenge[0]/Progress"), "1/1");
    m_game.Run(4);
    m_game.Screenshot("progress");
}

}
