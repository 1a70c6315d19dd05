// The contests, from the unlock to the prizes. Two are running when the clock starts, for two more hours.
#include "scenarios/faults/PatientPlayer.h"
#include "support/ChangeReply.h"
#include "support/MatchScenario.h"
#include "support/Rummy51Player.h"
#include "support/WirePlayer.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Files.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"
#include "server/net/MakeZip.h"
#include "server/net/RestApi.h"

using namespace std::chrono_literals;

namespace {

// A won match here brings 5,000 points, twice the buy-in, and a lost one 2,500. The point counts
// in the tests below rest on these amounts.
constexpr int ginTable = 410;     // buy-in 2,500
constexpr int otherTable = 110;   // too cheap for a contest
constexpr int rummy51Table = 413; // buy-in 5,000
const std::string panel = "ContestPanel/Panel";

// The fixture of the tests with contests. It works on two sides: Running reads the list that the
// game itself holds, while SetPoints changes the account on the server. A test must therefore set
// points before the game asks for them, or on purpose after that.
class Contests : public MatchScenario {
protected:
    // Level 10 is the one at which contests are open. Tests of the unlock pass 9 and play on to
    // the next level.
    void Start(int level = 10)
    {
        StartInLobby({.level = level, .coins = 200'000, .isTester = true, .features = {"contests"}});
    }
    // Needs a running contest, because front() of an empty list is undefined. The id is text here
    // since it serves as the key of an entry in the player's record; requests take it as a number.
    std::string FirstContest() { return std::to_string(Running().front()->id); }
    // This is the controller's own list, not a snapshot: its contents change with the game's
    // requests, and a test that calls UpdateDynamicData on an element changes what the game shows.
    static const cardGames::ContestsList::Contests& Running()
    {
        return cardGames::ContestsController::Instance()->contests.OngoingContests();
    }
    // The event BonusAward then opens an offer of this kind.
    void PlanOffer(const char* kind, const std::string& content)
    {
        // The archive has to be in place before the data below names it, as that data makes the
        // game fetch the offer from this path.
        m_server.Inject({.where = engine::data::Format("/content/Offers/{0}", kind),
                         .reply = MakeZip({{"Content.xml", content}})});
        // Doubled braces come out of Format as single ones, and {0} is the kind. For "CLB" the
        // result holds "tId": "CLB" and "src": "Offers/CLB", which matches the path injected
        // above.
        common::IMSController::Instance()->ParseIMSData(
            engine::data::Json::Parse(engine::data::Format(
                R"({{"iZMp": {{"x": {{"tId": "{0}", "src": "Offers/{0}", "iBe": 1}}}}, "evs": {{"12": {{"des": [{{"id": 1, "iZs": ["x"]}}]}}}}}})",
                kind)),
            false);
    }
    // In the contest for gin.
    void SetPoints(int64_t points, int id = app::Driver::playerId, int64_t since = 0)
    {
        // The new object takes the place of all entries, so the account then has points in the
        // first running contest and in no other. With equal points the smaller "since" ranks
        // higher.
        m_server.Change(id, [&](server::Player& account) {
            using engine::data::Json;
            account.records["contests"].Set(
                "entries",
                Json::Object({{FirstContest(), Json::Object({{"points", points}, {"since", since}})}}));
        });
    }

    Rummy51Player m_rummy51Player{m_game};
};

TEST_F(Contests, AreAnnouncedOnceAndMarkTheirTables)
{
    Start(9);
    EXPECT_FALSE(m_game.CanClick("Buttons/Contest"));
    EXPECT_EQ(m_game.Count("Icons/Contest"), 0);
    // Brings the player close enough to level 10 that the next match reaches it, so the
    // announcement belongs to the end of that match.
    ApproachNextLevel();
    Join(otherTable);
    EXPECT_FALSE(m_game.IsVisible("ContestPanel/Open"));
    EndMatch();
    m_game.Click("OverlayTableUnlocked", 60);
    m_game.Wait("ContestsUnlockPopup");
    Save("unlocked");
    m_game.Click("ContestsUnlockPopup");
    BackToLobby();
    // The contests had two hours left when the clock started, and the match has used some of that
    // time, so the hours read 01.
    m_game.Wait("Buttons/Contest/Timer", "01:*");

    Join(otherTable);
    EndMatch();
    BackToLobby(); // A second announcement would be in the way.
    for (int room = 0; room < 3; ++room) {
        m_game.Click("NextRoom");
        m_game.Run(1);
    }
    EXPECT_TRUE(m_game.IsVisible("Table1/Icons/Contest"));
    Save("marks");
}

TEST_F(Contests, MarkOnlyTheTablesThatTheirFiltersName)
{
    using engine::data::Json;
    Start();
    // Gives the key the same value in all running contests of the next login reply, signs in again
    // and counts the marks in the lobby. The changed contests go into a new array, which then has
    // to be set back into the lists and these into the reply.
    const auto marksWith = [this](const char* key, const Json& value) {
        m_server.Inject({.where = "/api/login", .change = ChangeReply([=](Json& reply) {
                                                    Json lists = reply["cOts"];
                                                    Json running = Json::Array();
                                                    for (Json contest : lists["oGg"])
                                                        running.Add(contest.Set(key, value));
                                                    reply.Set("cOts", lists.Set("oGg", running));
                                                })});
        m_game.Restart();
        WaitForLobby();
        return m_game.Count("Icons/Contest");
    };
    // The control case: with an empty filter there are marks, so the zeros below come from the
    // filters and not from a broken reply.
    EXPECT_GT(marksWith("sGVt", Json::Array()), 0);
    EXPECT_EQ(marksWith("sGVt", Json::Array({"G"})), 0) << "only at tables without knocks";
    EXPECT_EQ(marksWith("iSl", 1), 0) << "only at special tables";
}

TEST_F(Contests, ThatAreOpenToANewLevelComeWithIt)
{
    Start(9);
    // Renaming the key hides the list of running contests and leaves the rest of the reply as it
    // was. If the key were missing, find would give npos and replace would throw
    // std::out_of_range, so the change can't silently do nothing.
    const auto withoutRunningOnes = [](std::string reply) {
        return reply.replace(reply.find("oGg"), 3, "none");
    };
    m_server.Inject({.where = "/api/login", .change = withoutRunningOnes});
    m_game.Restart();
    WaitForLobby();
    // Without this the test would prove nothing: the popup at the end has to come from contests
    // that arrived with the new level, not with the login.
    ASSERT_TRUE(Running().empty());
    ApproachNextLevel();
    Join(otherTable);
    EndMatch();
    m_game.Click("OverlayTableUnlocked", 60);
    m_game.Wait("ContestsUnlockPopup");
}

TEST_F(Contests, TheRunningOneIsOfferedAsSoonAsNoneIsToCome)
{
    Start();
    // Takes the future contests out of the later refreshes too. Once the one from the login has
    // begun, no other is to come, and the offer has to turn to a running one.
    m_server.Inject({.where = "/api/getContests", .times = 99, .change = [](std::string reply) {
                         return reply.replace(reply.find("fUe"), 3, "none");
                     }});
    // Keeps just the first future contest and sets its remaining time to 20, so it begins while
    // the offer is open and well within the wait of 70 below.
    const auto beginSoon = ChangeReply([](engine::data::Json& reply) {
        using engine::data::Json;
        Json lists = reply["cOts"];
        reply.Set("cOts", lists.Set("fUe", Json::Array().Add(Json(lists["fUe"][0]).Set("tTs", 20))));
    });
    const std::string content = R"(<object name="Offer"><object name="FutureContestFlag"/>
        <label name="TimerText"/><label name="ContestEndText" at="0 200"/><label name="PlayerRank"/></object>)";
    for (const char* kind : {"CO", "CLB"}) {
        // Each kind needs a fresh login, because the future contest of the round before has begun
        // by then.
        m_server.Inject({.where = "/api/login", .change = beginSoon});
        m_game.Restart();
        WaitForLobby();
        PlanOffer(kind, content);
        // In the first pass the offer is open when the contest begins: it says so and then moves
        // on to a running contest. In the second it opens after that and must show the running one
        // at once, hence the short wait of 5.
        for (const bool begins : {true, false}) {
            common::IMSController::Instance()->TriggerEvent(common::IMSController::BonusAward, false);
            if (begins)
                m_game.Wait("Offer/ContestEndText", "This contest has begun.");
            m_game.Wait("Offer/TimerText", "01:*", begins ? 70 : 5);
            m_game.Key(Key::Back);
            m_game.WaitGone("Offer");
        }
    }
}

// The places may be shared, and the leaderboard may hold only the best players.
TEST_F(Contests, AnOfferShowsThePlayersOwnScore)
{
    Start();
    // Puts the player in third place in the game's own data and leaves the pool and the number of
    // players as they are. The row added below has the same rank.
    for (const auto& contest : Running())
        contest->UpdateDynamicData(contest->PoolPrize(), 3, contest->totalPlayers);
    PlanOffer("CLB", R"(<object name="Offer"><label name="PlayerScore"/></object>)");
    // Both rows have rank 3 and 77 points. With the id -1 the row belongs to somebody else, and
    // the score must stay a dash; with the player's id it must read 77. A search by rank alone
    // would show 77 both times.
    for (const auto& [id, score] : {std::pair(-1, "–"), {app::Driver::playerId, "77"}}) {
        m_server.Inject({.where = "/api/getContestsLeaderBoard",
                         .change = ChangeReply([=](auto& reply) {
                             auto players = reply["pLs"];
                             reply.Set("pLs", players.Add(engine::data::Json::Object(
                                                  {{"uky", id}, {"rak", 3}, {"pts", 77}})));
                         })});
        common::IMSController::Instance()->TriggerEvent(common::IMSController::BonusAward, false);
        // Leaves time for the leaderboard to arrive. Otherwise a dash shown while waiting could
        // already satisfy the first case.
        m_game.Run(2);
        m_game.Wait("Offer/PlayerScore", score);
        m_game.Key(Key::Back);
        m_game.WaitGone("Offer");
    }
}

TEST_F(Contests, AreAskedForAgainIfTheLoginDidNotBringThem)
{
    Start();
    // Renames the key that holds all lists of contests, so the reply is still valid but has none.
    const auto forget = [](std::string reply) { return reply.replace(reply.find("cOts"), 4, "lost"); };
    m_server.Inject({.where = "/api/login", .change = forget});
    // The first request after the login fails in the same way, so the game has to ask at least
    // once more before the timer can appear.
    m_server.Inject({.where = "/api/getContests", .change = forget});
    // The missing lists are reported as errors, which are expected here. This comes before the
    // restart, since the login already causes one.
    m_game.IgnoreErrors("lists of contests are missing");
    m_game.Restart();
    WaitForLobby();
    EXPECT_FALSE(m_game.CanClick("Buttons/Contest"));
    m_game.Wait("Buttons/Contest/Timer", 60);
}

TEST_F(Contests, AreListedWithTheirLeaderboardsAndRules)
{
    Start();
    // A single point makes the player a participant, but so far down that the own row isn't among
    // the first rows of the leaderboard.
    SetPoints(1);
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestsPopupView/Contests");
    EXPECT_EQ(m_game.Count("Group"), 3);
    EXPECT_FALSE(m_game.IsVisible("CompletedRow"));
    EXPECT_NE(m_game.Text("Row[0]/Pool"), m_game.Text("Row[1]/Pool")) << "each contest has its own jackpot";
    EXPECT_EQ(m_game.Text("FutureRow[0]/Length"), "Lasts 3 hours");
    Save("contests");
    m_game.Click("Row[0]/Table/InfoBubbles/Info");
    m_game.Wait("Row[0]/Table/InfoBubbles", "*Counts at all these tables*");
    // Changes the row under the open bubble, as a refresh from the server would. The new rank and
    // number must appear without closing the explanation.
    Running()[0]->UpdateDynamicData(Running()[0]->PoolPrize(), 3, 1234);
    m_game.Wait("Row[0]/Players", "1,234");
    EXPECT_EQ(m_game.Text("Row[0]/Rank"), "3");
    EXPECT_TRUE(m_game.IsVisible("Row[0]/Table/InfoBubbles/Catcher")) << "the explanation stays open";
    Save("bubble");
    // The bubble's Catcher has to take this press. If it reached the row beneath, the leaderboard
    // would open, as it does for the click on Row[0] further down.
    m_game.Press(m_game.MiddleOf("Row[1]/Pool")); // anywhere in the list
    m_game.Release();
    m_game.WaitGone("Row[0]/Table/InfoBubbles/Catcher");
    EXPECT_FALSE(m_game.IsVisible("Leaderboard"));
    m_game.Click("Row[0]/Table/InfoBubbles/Info");
    m_game.Wait("Row[0]/Table/InfoBubbles/Catcher");
    // The key closes the bubble alone; the list behind it must remain, because the next click
    // needs it.
    m_game.Key(Key::Back);
    m_game.WaitGone("Row[0]/Table/InfoBubbles/Catcher");
    m_game.Click("Group[0]/Heading");
    m_game.Wait("CompletedRow");
    Save("completed");

    m_game.Click("Row[0]/Players");
    m_game.Wait("Leaderboard/List/LeaderboardRow");
    m_game.Wait("Leaderboard/OwnRow", "*Guest*"); // below the rows in sight
    const auto list = m_game.Find("Leaderboard/List");
    const auto ownRow = m_game.Find("Leaderboard/OwnRow");
    // The own row has to sit flush inside the lower edge of the list, measured from the list's
    // middle. With a list 600 high and a row 80 high the expected y is (80 - 600) / 2 = -260, and
    // half a row further down is the edge at -300.
    EXPECT_NEAR(list->ToLocal(ownRow->Position()).y, (ownRow->Size().y - list->Size().y) / 2, 1);
    m_game.Wait("Leaderboard/Side/Paytable", "*4–6*");
    // A position of 0 means that the text begins with these words; finding them further back would
    // not be enough.
    EXPECT_EQ(m_game.Text("Leaderboard/Side/Tables").find("Buy-in "), 0U);
    Save("leaderboard");
    // Scrolls down until the player's real row comes into sight. The copy at the edge then has to
    // go, or the player would be listed twice.
    m_game.Wheel(m_game.MiddleOf("Leaderboard/List"), -60);
    m_game.WaitGone("Leaderboard/OwnRow");
    Save("own-place");
    m_game.Click("Leaderboard/Back");

    m_game.Click("ContestsPopupView/Info");
    m_game.Wait("Rules/First");
    m_game.Click("Rules/Turn");
    m_game.Wait("Rules/Second");
    EXPECT_EQ(m_game.Text("Rules/Turn"), "Previous");
    Save("rules");
    // The first Back leaves the rules for the list, and the second closes the popup.
    m_game.Key(Key::Back);
    m_game.Wait("ContestsPopupView/Contests");
    m_game.Key(Key::Back);
    m_game.WaitGone("ContestsPopupView");
}

TEST_F(Contests, ALeaderboardThatFailsIsNotAwaited)
{
    Start();
    // The failure is injected for one request. The waiting sign must go although no rows came, and
    // opening the leaderboard again must send a new request, which succeeds.
    m_server.Inject({.where = "/api/getContestsLeaderBoard",
                     .reply = R"({"getContestsLeaderBoard": {"sts": "F", "eNr": 7}})"});
    m_game.Click("Buttons/Contest");
    m_game.Click("Row[0]/Players");
    m_game.Wait("Leaderboard/Waiting");
    m_game.WaitGone("Leaderboard/Waiting");
    m_game.Click("Leaderboard/Back");
    m_game.Click("Row[0]/Players");
    m_game.Wait("Leaderboard/List/LeaderboardRow");
}

// The parameter is true for gin and false for Rummy 51.
class ContestsAtTable : public Contests, public testing::WithParamInterface<bool> {};

TEST_P(ContestsAtTable, ThePanelFollowsTheMatch)
{
    const bool isGin = GetParam();
    // The two players are of different classes, so one side needs the cast to their common base;
    // the conditional operator finds no common type by itself.
    TablePlayer& atTable = isGin ? static_cast<TablePlayer&>(m_player) : m_rummy51Player;
    Start();
    atTable.Join(isGin ? ginTable : rummy51Table, {.firstMover = server::North});
    // At gin a finished match is enough to enter, even a lost one, while Rummy 51 asks for a win.
    // Later tests rely on the same difference.
    m_game.Wait(panel + "/Intro", isGin ? "Finish one match to enter" : "Win one match to enter");
    Save("intro");
    // The intro closes by itself. Opened by hand below, it must show the same page again, since
    // the player has not entered yet.
    m_game.WaitGone(panel, 10);
    atTable.WaitForTurn();

    m_game.Click("ContestPanel/Open");
    m_game.Click(panel + "/Intro/Rules");
    m_game.Wait(panel + "/Info", "*Buy-in ×2*");
    Save("rules");
    m_game.Click(panel + "/Info/Back");
    m_game.Click(panel + "/Intro/Prizes");
    m_game.Wait(panel + "/Prizes", isGin ? "*4–6*" : "*3*"); // Few have won at Rummy 51 yet.
    Save("prizes");
    m_game.Click(panel + "/Prizes/Back");
    m_game.Click(panel + "/Close");
    m_game.WaitGone(panel);
}

// With the empty prefix the tests are called ThePanelFollowsTheMatch/Gin and
// ThePanelFollowsTheMatch/Rummy51.
INSTANTIATE_TEST_SUITE_P(, ContestsAtTable, testing::Bool(),
                         [](const auto& info) { return info.param ? "Gin" : "Rummy51"; });

TEST_F(Contests, TheFirstMatchEntersThePlayer)
{
    Start();
    // Read before the match, because the player's own entry raises this number.
    const int others = Running().front()->totalPlayers;
    Join(ginTable);
    // A lost match, which at gin still brings points and so enters the player.
    EndMatch(false);
    m_game.Wait(panel + "/Points", "*points", 60);
    // Four pictures at short intervals, to catch the stages of the moving ranking.
    for (const char* moment : {"begins", "moves", "arrives", "stays"})
        Save(moment, 0.45);
    m_game.Wait(panel + "/Points", "Your place*", 60);
    Save("rank", 0.5);
    m_game.WaitGone(panel, 30);
    // The place at the table is kept to compare it with the lobby's list, where the same rank must
    // appear within 2 seconds.
    const std::string place = m_game.Text("ContestPanel/Open/Place/Rank");
    BackToLobby();
    m_game.Click("Buttons/Contest");
    m_game.Wait("Row[0]/Rank", place, 2);
    EXPECT_GT(std::stoi(m_game.Text("Row[0]/Players")), others) << "the player is one of them";
    // The server has to note when the points were reached, because that decides between players
    // with equal points.
    EXPECT_GT(Account().records.at("contests")["entries"][FirstContest()]["since"].Long(), 0);
}

TEST_F(Contests, TheRankingShowsOnePageAfterARematch)
{
    Start();
    Join(ginTable);
    EndMatch();
    WaitForControl();
    m_game.Wait(panel + "/Points");
    // The rematch starts while the ranking of the last match is still due. It must then appear at
    // the new table, without the intro beside it.
    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results");
    m_game.Wait(panel + "/Ranking/Rows/Me");
    Save("rematch", 0.5);
    EXPECT_FALSE(m_game.IsVisible(panel + "/Intro"));
}

TEST_F(Contests, WhoeverHadThePointsFirstIsAhead)
{
    Start();
    server::WirePlayer rival(m_server);
    // Equal points, reached by the player at 5 and by the rival at 9, so the player must lead.
    SetPoints(9'000'000, app::Driver::playerId, 5);
    SetPoints(9'000'000, rival.Id(), 9);
    const engine::data::Json contest = engine::data::Json::Object({{"ctId", std::stoi(FirstContest())}});
    // The rival asks, so the player can't be first merely for being the one who asked.
    EXPECT_EQ(rival.Rest().Ask("/api/getContestsLeaderBoard", contest)["pLs"][0]["uky"].Int(),
              app::Driver::playerId);
}

TEST_F(Contests, ARankingAnimationShowsHowThePlayerHasMoved)
{
    constexpr int64_t forALoss = 2500;
    constexpr int anyRank = 0;
    Start();
    server::WirePlayer rival(m_server);
    // The game learns the points in "before" when it joins; the later changes reach the server
    // alone. In "stays-first-by-one-point" the account is set to 90,001 - 2,500 = 87,501 during
    // the match, the loss adds 2,500, and the gain over the 90,000 known before is 1 point. In
    // "down" the player ends with 92,500 behind the rival's 95,000.
    const struct {
        const char* name;
        int64_t before;       // the player's points
        int64_t meanwhile;    // the same, changed during the match
        int64_t rivalsPoints; // during the match
        bool isWon;
        int rank; // afterwards
        const char* points;
    } moves[] = {
        {"up-by-many", 1000, 1000, 0, true, anyRank, "+5,000*"},
        {"to-the-top", 36'000, 36'000, 0, true, 1, "+5,000*"},
        {"stays-first-by-one-point", 90'000, 90'001 - forALoss, 0, false, 1, "+1 point"},
        {"down", 90'000, 90'000, 95'000, false, 2, "+2,500*"},
    };
    for (const auto& move : moves) {
        SCOPED_TRACE(move.name);
        SetPoints(move.before);
        Join(ginTable);
        // The panel that opened on joining has to be gone, or the wait for the ranking after the
        // match could take it for the new one.
        m_game.WaitGone(panel, 20);
        // These changes come after joining, so that the panel finds out about them with the result
        // of the match.
        SetPoints(move.meanwhile);
        SetPoints(move.rivalsPoints, rival.Id());
        EndMatch(move.isWon);
        m_game.Wait(panel + "/Ranking", 60);
        for (const char* moment : {"-begins", "-moves", "-arrives", "-stays"})
            Save(move.name + std::string(moment), 0.55);
        if (move.rank != anyRank)
            EXPECT_EQ(m_game.Text(panel + "/Ranking/Rows/Me/Rank"), std::to_string(move.rank));
        m_game.Wait(panel + "/Points", move.points);
        m_game.WaitGone(panel, 30);
        EXPECT_TRUE(m_game.CanClick("ContestPanel/Open"));
        BackToLobby();
    }
}

TEST_F(Contests, ThePanelMakesRoomAtAKnockAndIsRightAfterAReconnect)
{
    constexpr int longTable = 432; // "Go Wilder", to 100 points
    Start();
    SetPoints(500); // fewer than any match brings
    // The cards are fixed so that the player can knock right after the first draw and the test
    // needs no play before it.
    m_player.Join(
        longTable,
        {.firstMover = server::North,
         .deals = {{.west = "AD4C6H8CJDQH2C9S0HKS", .north = "2S3S4S2H3H4H8D9D0D5C", .upCard = "7S"}}});
    m_game.Wait(panel + "/Ranking/Tip", "Reach place 10*"); // opens with the panel
    Save("standing", 0.3);
    m_player.TakeFromPile();
    m_player.Sort();
    m_player.Knock();
    m_game.WaitGone("ContestPanel/Open", 0.5); // Nobody can open it over the melds.
    m_player.WaitForNextRound();
    // Read between two rounds, to be compared after the reconnect.
    const std::string rank = m_game.Text("ContestPanel/Open/Place/Rank");
    m_game.Click("ContestPanel/Open");
    m_game.Click(panel + "/Ranking/Buttons/Rules");
    m_game.Wait(panel + "/Info/Win", "*×5*"); // in every round

    // The game is killed in the middle of the match, so it has no chance to leave the table in
    // good order. The restart has to lead back to the match with the same place, and with the
    // panel closed.
    m_game.Stop(Exit::Kill);
    m_game.Restart();
    m_game.Wait("ContestPanel/Open/Place/Rank", rank, 60);
    EXPECT_FALSE(m_game.IsVisible(panel));
    m_game.Click("ContestPanel/Open");
    // Still 500: a match that isn't finished has added nothing.
    m_game.Wait(panel + "/Ranking/Rows/Me", "*500");
    m_game.Click(panel + "/Ranking/Buttons/Leaders");
    m_game.Wait(panel + "/Leaders/First");
    Save("leaders");
    m_game.Click(panel + "/Leaders/Ranking");
    m_game.Wait(panel + "/Ranking/Rows/Me");
}

TEST_F(Contests, ASlateThatThePlayerHasClosedAndOpenedStaysOpen)
{
    Start();
    SetPoints(1000);
    // Closes the slate and opens it again by hand. Waiting until it has gone matters, since
    // otherwise the second click could meet a slate that is still closing.
    const auto reopen = [this] {
        m_game.Click("ContestPanel/Close");
        m_game.WaitGone(panel);
        m_game.Click("ContestPanel/Open");
    };
    Join(ginTable);
    m_game.Wait(panel);
    reopen();
    m_game.Run(5);
    EXPECT_TRUE(m_game.IsVisible(panel));

    EndMatch();
    WaitForControl();
    m_game.Wait(panel + "/Points/Tail");
    reopen();
    // Long enough for a slate that closes by itself to do so. This one was reopened by the player
    // and must stay, now without the news about the points.
    m_game.Run(18);
    EXPECT_TRUE(m_game.IsVisible(panel));
    EXPECT_FALSE(m_game.IsVisible(panel + "/Points/Tail"));
}

TEST_F(Contests, TheRankingClosesByItselfAndStaysAwayWithoutPoints)
{
    Start();
    SetPoints(1000);
    Join(ginTable);
    EndMatch();
    // Skipping the results also skips the ranking, so the panel must be closed once the controls
    // are back.
    m_game.Click("Results/Skip", 60);
    WaitForControl(10);
    EXPECT_FALSE(m_game.IsVisible(panel));
    m_game.Click("ContestPanel/Open"); // shows it after all
    m_game.Wait(panel + "/Points", "+5,000*");
    // Here the player has opened the panel for the first time since the match, and it still closes
    // by itself.
    m_game.WaitGone(panel, 30);
    BackToLobby();

    m_rummy51Player.Join(rummy51Table, {.firstMover = server::North});
    m_rummy51Player.WaitForTurn();
    // The intro has to close first; a panel seen after the match could then be nothing but a
    // ranking.
    m_game.WaitGone(panel, 10);
    EndMatch(false); // brings nothing there
    WaitForControl();
    EXPECT_FALSE(m_game.IsVisible(panel));
}

class ContestPrizes : public Contests {
protected:
    void WinInTheLastMinute()
    {
        Start();
        // Of the two hours that the contests had left, one minute remains.
        ComeBackAfter(2 * 3600 - 60);
        // Set after the return, while the contest still runs, because FirstContest needs it in the
        // list.
        SetPoints(9'000'000);
    }
    // Two contests end while the game is closed. The player wins the one and comes fifth in the other.
    void WinWhileAway()
    {
        using engine::data::Json;
        Start();
        // Both ids are read now, as the contests will have ended by the time the function below
        // runs, which is why it captures them by value.
        const int won = Running()[0]->id;
        const int other = Running()[1]->id;
        // Three hours later the contests have been over for an hour. The function prepares the
        // account before the player signs in again.
        ComeBackAfter(3 * 3600, [=, this] {
            const server::WirePlayer rival(m_server);
            const Json ranking =
                rival.Rest().Ask("/api/getContestsLeaderBoard", Json::Object({{"ctId", other}}))["pLs"];
            const auto points = [](const Json& points) { return Json::Object({{"points", points}}); };
            // Both contests need an entry in one object, which SetPoints can't give, as it writes
            // a single one. Index 4 is the fifth row of the ranking, and with its points the
            // player takes fifth place.
            const Json entries = Json::Object({{std::to_string(won), points(9'000'000)},
                                               {std::to_string(other), points(ranking[4]["pts"])}});
            ChangeRecord("contests", [&](Json& record) { record.Set("entries", entries); });
        });
    }
};

TEST_F(ContestPrizes, AreOfferedAtTheNextSignInAndPaidOnce)
{
    WinWhileAway();
    const int64_t before = Account().coins;
    m_game.Wait("ContestWinPopup/Words/Place", "First place");
    // Leaving the popup is not a claim: no coins may come, and the contest button must offer the
    // prize again in place of the list.
    m_game.Key(Key::Back);
    m_game.WaitGone("ContestWinPopup");
    EXPECT_EQ(Account().coins, before);
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestWinPopup/Words/Place", "First place");
    Save("first", 2);
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place");
    // The popup for the second prize shows that the first claim is done, so the difference is the
    // first prize alone.
    const int64_t first = Account().coins - before;
    EXPECT_GT(first, 10'000);
    Save("second", 2);
    m_game.Click("ContestWinPopup/Claim");
    m_game.WaitGone("ContestWinPopup");
    EXPECT_GT(Account().coins, before + first);
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 3);

    // With both prizes paid, a new sign-in must offer none, and the button leads to the list
    // again.
    ComeBackAfter(60);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("ContestWinPopup"));
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestsPopupView");
}

TEST_F(ContestPrizes, AreAskedForUntilTheyComeAlsoIfNoListNamesTheContest)
{
    WinInTheLastMinute();
    cardGames::ContestsController::Instance()->RequestDynamicData();
    // The first three requests for the awards fail, so the game has to keep asking.
    m_server.Inject({.where = "/api/getContestsAwards", .times = 3, .status = 503});
    // Hides the finished contests from all refreshes in this test. The game must remember by
    // itself that it still waits for a result.
    m_server.Inject({.where = "/api/getContests", .times = 99, .change = [](std::string reply) {
                         return reply.replace(reply.find("cOd"), 3, "none");
                     }});
    m_game.Wait("Buttons/Contest/Badge", 60 * 60);
}

// The match counts for the contest, so the results wait for it.
TEST_F(ContestPrizes, AreOfferedAfterAMatchThatEndsLate)
{
    constexpr int longTable = 430; // to 100 points
    WinInTheLastMinute();
    Join(longTable);
    // The contest has one minute left, so 180 seconds of play reach two minutes past its end. It
    // must still be in the list then, as the match is not over.
    PatientPlayer(m_game).Play(60 + 90 + 30); // beyond the time when the results were due
    EXPECT_FALSE(Running().empty());
    // Play may have stopped at the end of a round. This goes on to the next until there is
    // something other than a finished round, from where EndMatch can take over.
    while (m_player.WaitForTurn() == GinPlayer::Turn::RoundOver)
        m_player.WaitForNextRound();
    EndMatch();
    BackToLobby();
    m_game.Wait("Buttons/Contest/Badge", 120);
    m_game.Wait("ContestWinPopup/Words/Place", "First place"); // opens by itself
}

TEST_F(ContestPrizes, AnImpatientPlayerGetsEachOfThem)
{
    WinWhileAway();
    m_game.Wait("ContestWinPopup/Words/Place", "First place");
    // The delay keeps each of the two claims open for a while, so the second click of a double
    // click falls into the time when the first is under way.
    m_server.Inject({.where = "/api/claimContestPrize", .times = 2, .delay = 1500ms});
    while (m_game.IsVisible("ContestWinPopup")) {
        if (m_game.CanClick("ContestWinPopup/Claim"))
            m_game.DoubleClick("ContestWinPopup/Claim");
        m_game.Run(0.1);
        // A message would mean that a surplus click had sent a claim of its own that was refused.
        ASSERT_FALSE(m_game.IsVisible("MessagePopup"));
    }
    // Nothing may be left to claim after the next sign-in: the fast clicks must not have skipped a
    // prize.
    ComeBackAfter(60);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("ContestWinPopup"));
}

TEST_F(ContestPrizes, ALateAnswerIsNotAskedForTwiceAndTakesNothingBack)
{
    WinWhileAway();
    // The answer takes so long that the player leaves the notice and claims the second prize
    // before it arrives.
    m_server.Inject({.where = "/api/claimContestPrize", .travel = 12s});
    m_game.Click("ContestWinPopup/Claim");
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("ContestWinPopup");
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place"); // The first one is under way.
    m_game.Click("ContestWinPopup/Claim");
    m_game.WaitGone("ContestWinPopup");
    // The answer to the first claim comes in after the second claim was made. The header must end
    // at the server's full balance with both prizes, not at an older amount.
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 8);
}

TEST_F(ContestPrizes, TheClaimIsForThePrizeInSightAlthoughAnEarlierClaimHasFailedSince)
{
    WinWhileAway();
    const int64_t before = Account().coins;
    const auto refusal =
        engine::data::Json::Object({{"claimContestPrize", server::Refusal(server::Refused::CannotSave)}});
    // The refusal arrives after 7 seconds, when the popup already shows the other prize.
    m_server.Inject({.where = "/api/claimContestPrize", .delay = 7s, .reply = refusal.Write()});
    m_game.Click("ContestWinPopup/Claim");
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("ContestWinPopup");
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place");
    m_game.Run(8); // The first claim is refused, and nobody waits for it.
    // Kept before the click, because the popup shows the next prize afterwards. As the first claim
    // was refused, the balance may grow by exactly this amount.
    const std::string prize = m_game.Text("ContestWinPopup/Prize");
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("ContestWinPopup/Words/Place", "First place");
    EXPECT_EQ(common::wording::Amount(Account().coins - before), prize);
}

TEST_F(ContestPrizes, AClaimThatFailsCanBeLeftAndIsOfferedAgain)
{
    WinWhileAway();
    const int64_t before = Account().coins;
    m_server.Inject(
        {.where = "/api/claimContestPrize", .reply = R"({"claimContestPrize":{"sts":"F","eNr":1}})"});
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("MessagePopup/Message", "This prize can't be collected now.");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    EXPECT_EQ(Account().coins, before);
    // The refused prize is set aside for this session, so the other one comes next. It is offered
    // again after the next sign-in.
    m_game.Click("Buttons/Contest");
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place");

    ComeBackAfter(60);
    m_game.Wait("ContestWinPopup/Words/Place", "First place");
}

TEST_F(ContestPrizes, TheirPopupClosesAlsoAfterAMessageInFrontOfIt)
{
    WinWhileAway();
    const auto refusal =
        engine::data::Json::Object({{"claimContestPrize", server::Refusal(server::Refused::CannotSave)}});
    m_server.Inject({.where = "/api/claimContestPrize", .reply = refusal.Write()});
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("MessagePopup", "The server can't save your game*");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("ContestWinPopup");

    // After this kind of refusal the first prize is offered again at once: the popup moves on to
    // fifth place only after this claim.
    m_game.Click("Buttons/Contest");
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place");
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("CometOverlay");
    // The message appears while the comets of the last claim still fly. The popup behind it has
    // nothing left to offer and must close all the same, leaving nothing in the manager.
    common::PopupManager::Instance()->ShowMessagePopup("News", common::PopupManager::AddMode::ShowAndKeep);
    m_game.Run(3);
    m_game.Click("MessagePopup[News]/OK");
    m_game.WaitGone("ContestWinPopup");
    m_game.Run(1);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(ContestPrizes, AClaimWithoutAnAnswerIsRepeatedByTheButtonOfTheMessage)
{
    WinWhileAway();
    const int64_t before = Account().coins;
    // Three failures have to be used up before a claim succeeds. The message must appear in
    // between, and its button must send the claim again.
    m_server.Inject({.where = "/api/claimContestPrize", .times = 3, .status = 503});
    m_game.Click("ContestWinPopup/Claim");
    m_game.Wait("MessagePopup/Message", "The server does not answer*");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("CometOverlay");
    EXPECT_GT(Account().coins, before);
    m_game.Wait("ContestWinPopup/Words/Place", "Fifth place");
}

TEST_F(Contests, HavePrizesAlsoIfTheirTableCannotBeKept)
{
    Start();
    m_game.Stop();
    engine::data::DeleteFile("paytables");
    // The parent of the written file has the name of the table's own file. That name is then a
    // directory, so the game can't write its file there and must use the prizes it has in memory.
    engine::data::WriteFile("paytables/paytableData_1.json/in the way", ""); // in place of a full disk
    m_game.Restart();
    WaitForLobby();
    EXPECT_TRUE(Running().front()->FindActivePaytable());
}

TEST_F(Contests, AreRefreshedWhenOneEndsAlsoAfterAFailedRequest)
{
    Start();
    m_game.Stop();
    // One minute is left when the game starts again.
    m_game.Skip(2 * 3600 - 60);
    // Written while the game is stopped, so the damaged file is what it finds at the start. It
    // must get the prizes in another way.
    engine::data::WriteFile("paytables/paytableData_1.json", R"({"pOId": 1, "pla)"); // cut off
    m_game.Restart();
    WaitForLobby();
    ASSERT_EQ(Running().size(), 2u);
    EXPECT_TRUE(Running().front()->FindActivePaytable());
    // Two refreshes fail around the end of the contests. The game has to mark them as ended by its
    // own clock and to ask again until the new lists come.
    m_server.Inject({.where = "/api/getContests", .times = 2, .status = 503});
    EXPECT_TRUE(m_game.IsVisible("Table1/Icons/Contest"));
    m_game.Click("Buttons/Contest");
    m_game.Run(60);
    m_game.Wait("Row[0]/Time", "Calculating results");
    EXPECT_FALSE(m_game.IsVisible("Table1/Icons/Contest")) << "a new match no longer counts";
    EXPECT_TRUE(m_game.IsVisible("Buttons/Contest/Results"));
    Save("calculating");
    m_game.WaitUntil([] { return Running().empty(); }, "the end of the contests", 5 * 60);
    EXPECT_FALSE(m_game.IsVisible("Row"));
    // The next contest begins about two hours after these have ended, so a few minutes later just
    // under two hours remain.
    m_game.Wait("FutureRow[0]/Time", "01:5*");
}

TEST_F(Contests, TheLargestPoolIsAdvertised)
{
    StartInLobby({.level = 10, .coins = 200'000, .games = 40, .isTester = true, .features = {"contests"}});
    // Only the thousands, because the pools grow.
    const auto largestPool = [] {
        int64_t largest = 0;
        for (const auto& contest : Running())
            largest = std::max(largest, contest->PoolPrize());
        const std::string text = common::wording::Amount(largest);
        return "*" + text.substr(0, text.find(',')) + ",*";
    };
    m_game.Wait("ContestBanner/JackpotText", largestPool());
    m_game.Wait("ContestBanner/TimerText", "01:*");
    Save("banner");
    m_game.Click("ContestBanner");
    m_game.Click("ContestsPopupView/CloseButton");
    m_game.WaitGone("ContestsPopupView");

    Join(otherTable);
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    m_game.Wait("Contest/JackpotText", largestPool(), 60);
    Save("offer");
    // Closing the first offer brings up the second one, with the leaderboard.
    m_game.Click("Contest/closeBtn");
    m_game.Wait("ContestLeaders/Leaderboard Placeholder/1");
    // The player has no points yet, so there is a dash in place of a rank and a line that tells
    // how to enter.
    m_game.Wait("ContestLeaders/PlayerRank", "–");
    m_game.Wait("ContestLeaders/PlayToJoinText", "Win one match to enter"); // Rummy 51
    Save("leaders");
    m_game.Click("ContestLeaders/Button_1");
    m_game.Wait("Table/Header", 60);
}

TEST_F(Contests, OneThatRunsIsAdvertisedInPlaceOfOneThatHasEnded)
{
    StartInLobby({.level = 10, .games = 40, .features = {"contests"}});
    m_server.Inject(
        {.where = "/api/login",
         .change = ChangeReply([](engine::data::Json& reply) {
             using engine::data::Json;
             Json lists = reply["cOts"];
             // The first contest gets by far the largest pool and just 30 seconds. The banner must
             // choose it, and must turn to the second, which has over an hour left, within the 40
             // seconds allowed below.
             const Json richest =
                 Json(lists["oGg"][size_t(0)]).Set("tTs", 30).Set("tPPl", 9'000'000).Set("pTPPl", 9'000'000);
             reply.Set("cOts", lists.Set("oGg", Json::Array({richest, lists["oGg"][size_t(1)]})));
         })});
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("ContestBanner/JackpotText", "*9,000,000");
    m_game.Wait("ContestBanner/TimerText", "01:*", 40);
    EXPECT_FALSE(m_game.IsVisible("ContestBanner/ContestEndText"));
}

TEST_F(Contests, TheOfferWithTheLeaderboardStaysWhenItsContestEnds)
{
    StartInLobby({.level = 10, .games = 40, .features = {"contests"}});
    // Two minutes remain, which the wait of 150 below covers, so the contest ends while the offer
    // is open.
    ComeBackAfter(2 * 3600 - 120);
    common::IMSController::Instance()->TriggerEvent(common::IMSController::BackToLobby, false);
    m_game.Click("Contest/closeBtn");
    m_game.Wait("ContestLeaders/TimerText", "00:0*");
    m_game.Wait("ContestLeaders/TimerText", "Calculating results", 150);
    m_game.Wait("ContestLeaders/ContestEndText", "This contest has ended*");
    Save("ended");
}

TEST_F(Contests, ThePlayersOwnRowOpensAndClosesTheTip)
{
    Start();
    SetPoints(1000);
    Join(ginTable);
    m_game.Wait(panel + "/Ranking/Tip"); // at the first look
    m_game.Click("ContestPanel/Close");
    m_game.WaitGone(panel);
    m_game.Click("ContestPanel/Open");
    // Gives the tip time to appear, as otherwise its absence would prove nothing. It opens by
    // itself at the first look alone.
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible(panel + "/Ranking/Tip"));
    m_game.Click("Rows/Me");
    m_game.Wait(panel + "/Ranking/Tip", 1);
    m_game.Click("Rows/Me");
    m_game.WaitGone(panel + "/Ranking/Tip", 1);
}

TEST_F(Contests, NoPrizeIsPromisedAfterTheEnd)
{
    // The clock is moved before the game starts, to one minute before a contest ends.
    m_game.Skip(12 * 3600 - 60);
    StartInLobby({.level = 20, .coins = 1'000'000, .isTester = true, .features = {"contests"}});
    Join(620);
    // Passes the end of the contest during the match, so the result comes when no place can be
    // promised any more.
    m_game.Run(70);
    EndMatch();
    m_game.Wait("ContestPanel/[Calculating results]");
    // Looks 40 times in 10 seconds, because the promise could show up for a moment and go again.
    for (double seconds = 0; seconds < 10; seconds += 0.25) {
        m_game.Run(0.25);
        ASSERT_FALSE(m_game.IsVisible("ContestPanel/[Place*wins*now]"));
    }
}

TEST_F(Contests, HaveAHatOverTheOfferedTablesThatCount)
{
    StartInLobby({.level = 10, .features = {"contests"}, .campaigns = {"guest-tables"}});
    ComeBackAfter(4 * 3600 + 60); // the next contest also counts cheaper tables
    // This has to follow the jump in time, since the points go to the contest that runs now. The
    // restart then makes the game read them.
    SetPoints(1000);
    m_game.Restart();
    WaitForLobby();
    m_game.Click("NextRoom");
    m_game.Wait("GuestTables/Item_3/Hat/Pool");
    EXPECT_FALSE(m_game.IsVisible("GuestTables/Item_1/Hat")) << "the table is too cheap";
    // The contest lasts three hours and has just begun, so the hours read 02.
    m_game.Wait("Hat/Time", "02:*");
    Save("hat");
    // The hat shows the time and the rank in turn, so each has to be waited for.
    m_game.Wait("Hat/Rank", "Place *", 10);
    m_game.WaitGone("Hat/Time", 2);
    Save("hat-rank");
    // An arrow stands for a change of place, and there has been none yet.
    EXPECT_FALSE(m_game.IsVisible("Hat/Rank/Up") || m_game.IsVisible("Hat/Rank/Down"));
    // A new account with 2,000 points overtakes the player's 1,000. The game learns of it from a
    // later refresh, hence the long wait.
    SetPoints(2000, m_server.CreateAccount("a rival"));
    m_game.Wait("Hat/Rank/Down", 90);
    m_game.Wait("Hat/Time", 10);
    m_game.WaitGone("Hat/Time", 10);
    Save("hat-fall");
    // With 3,000 points the player passes the rival's 2,000 again, and the arrow up must replace
    // the one down.
    SetPoints(3000);
    m_game.Wait("Hat/Rank/Up", 90);
    EXPECT_FALSE(m_game.IsVisible("Hat/Rank/Down"));
}

}
