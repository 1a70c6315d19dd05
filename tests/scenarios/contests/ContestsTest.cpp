// The contests, from the unlock to the prizes. Two are running when the clock starts, for two more hours.
#include "support/MatchScenario.h"
#include "support/Rummy51Player.h"
#include "support/WirePlayer.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSController.h"
#include "engine/data/Files.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"

using namespace std::chrono_literals;

namespace {

constexpr int ginTable = 410;     // buy-in 2,500
constexpr int otherTable = 110;   // too cheap for a contest
constexpr int rummy51Table = 413; // buy-in 5,000
const std::string panel = "ContestPanel/Panel";

class Contests : public MatchScenario {
protected:
    void Start(int level = 10)
    {
        StartInLobby({.level = level, .coins = 200'000, .isTester = true, .features = {"contests"}});
    }
    std::string FirstContest() { return std::to_string(Running().front()->m_id); }
    static const cardGames::ContestsList::Contests& Running()
    {
        return cardGames::ModelManager::Instance()->m_contestList->OngoingContests();
    }
    // In the contest for gin.
    void SetPoints(int64_t points, int id = app::Driver::PlayerId)
    {
        server.Change(id, [&](server::Player& account) {
            using engine::data::Json;
            account.records["contests"].Set(
                "entries", Json::Object({{FirstContest(), Json::Object({{"points", points}})}}));
        });
    }

    Rummy51Player rummy51Player{game};
};

TEST_F(Contests, AreAnnouncedOnceAndMarkTheirTables)
{
    Start(9);
    EXPECT_FALSE(game.CanClick("Buttons/Contest"));
    EXPECT_EQ(game.Count("Icons/Contest"), 0);
    ApproachNextLevel();
    Join(otherTable);
    EXPECT_FALSE(game.IsVisible("ContestPanel/Open"));
    EndMatch();
    game.Wait("ContestsUnlockPopup", 60);
    Save("unlocked");
    game.Click("ContestsUnlockPopup");
    BackToLobby();
    game.Wait("Buttons/Contest/Timer", "01:*");

    Join(otherTable);
    EndMatch();
    BackToLobby(); // A second announcement would be in the way.
    for (int room = 0; room < 3; ++room) {
        game.Click("NextRoom");
        game.Run(1);
    }
    EXPECT_TRUE(game.IsVisible("Table1/Icons/Contest"));
    Save("marks");
}

TEST_F(Contests, AreAskedForAgainIfTheLoginDidNotBringThem)
{
    Start();
    const auto forget = [](std::string reply) { return reply.replace(reply.find("cOts"), 4, "lost"); };
    server.Inject({.where = "/api/login", .change = forget});
    server.Inject({.where = "/api/getContests", .change = forget});
    game.IgnoreErrors("lists of contests are missing");
    game.Restart();
    WaitForLobby();
    EXPECT_FALSE(game.CanClick("Buttons/Contest"));
    game.Wait("Buttons/Contest/Timer", 60);
}

TEST_F(Contests, AreListedWithTheirLeaderboardsAndRules)
{
    Start();
    SetPoints(1);
    game.Click("Buttons/Contest");
    game.Wait("ContestsPopupView/Contests");
    EXPECT_EQ(game.Count("Group"), 3);
    EXPECT_FALSE(game.IsVisible("CompletedRow"));
    EXPECT_NE(game.Text("Row[0]/Pool"), game.Text("Row[1]/Pool")) << "each contest has its own jackpot";
    Save("contests");
    game.Click("Row[0]/Table/InfoBubbles/Info");
    game.Wait("Row[0]/Table/InfoBubbles", "*Counts at all tables*");
    Save("bubble");
    game.Click("Row[0]/Table/InfoBubbles/Catcher");
    game.Click("Group[0]/Heading");
    game.Wait("CompletedRow");
    Save("completed");

    game.Click("Row[0]/Players");
    game.Wait("Leaderboard/List/LeaderboardRow");
    game.Wait("Leaderboard/OwnRow", "*Guest*"); // below the rows in sight
    const auto list = game.Find("Leaderboard/List");
    const auto ownRow = game.Find("Leaderboard/OwnRow");
    EXPECT_NEAR(list->ToLocal(ownRow->Position()).y, (ownRow->Size().y - list->Size().y) / 2, 1);
    game.Wait("Leaderboard/Side/Paytable", "*4-6*");
    Save("leaderboard");
    game.Wheel(game.MiddleOf("Leaderboard/List"), -60);
    game.WaitGone("Leaderboard/OwnRow");
    Save("own-place");
    game.Click("Leaderboard/Back");

    game.Click("ContestsPopupView/Info");
    game.Wait("Rules/First");
    game.Click("Rules/Turn");
    game.Wait("Rules/Second");
    EXPECT_EQ(game.Text("Rules/Turn"), "Previous");
    Save("rules");
    game.Click("ContestsPopupView/CloseButton");
    game.WaitGone("ContestsPopupView");
}

class ContestsAtTable : public Contests, public testing::WithParamInterface<bool> {};

TEST_P(ContestsAtTable, ThePanelFollowsTheMatch)
{
    const bool isGin = GetParam();
    TablePlayer& atTable = isGin ? static_cast<TablePlayer&>(player) : rummy51Player;
    Start();
    atTable.Join(isGin ? ginTable : rummy51Table, {.firstMover = server::North});
    game.Wait(panel + "/Intro", isGin ? "Play one match to enter" : "Win one match to enter");
    Save("intro");
    game.WaitGone(panel, 10);
    atTable.WaitForTurn();

    game.Click("ContestPanel/Open");
    game.Click(panel + "/Intro/Rules");
    game.Wait(panel + "/Info", "*Buy-in ×2*");
    Save("rules");
    game.Click(panel + "/Info/Back");
    game.Click(panel + "/Intro/Prizes");
    game.Wait(panel + "/Prizes", "*4-6*");
    Save("prizes");
    game.Click(panel + "/Prizes/Back");
    game.Click(panel + "/Close");
    game.WaitGone(panel);
}

INSTANTIATE_TEST_SUITE_P(, ContestsAtTable, testing::Bool(),
                         [](const auto& info) { return info.param ? "Gin" : "Rummy51"; });

TEST_F(Contests, TheFirstMatchEntersThePlayer)
{
    Start();
    Join(ginTable);
    EndMatch(false);
    game.Wait(panel + "/Points", "*POINTS", 60);
    for (const char* moment : {"begins", "moves", "arrives", "stays"})
        Save(moment, 0.45);
    game.Wait(panel + "/Points", "Your rank*", 60);
    Save("rank", 0.5);
    game.WaitGone(panel, 30);
    BackToLobby();
}

TEST_F(Contests, ARankingAnimationShowsHowThePlayerHasMoved)
{
    constexpr int64_t forALoss = 2500;
    constexpr int anyRank = 0;
    Start();
    server::WirePlayer rival(server);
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
        {"stays-first-by-one-point", 90'000, 90'001 - forALoss, 0, false, 1, "+1\n*"},
        {"down", 90'000, 90'000, 95'000, false, 2, "+2,500*"},
    };
    for (const auto& move : moves) {
        SCOPED_TRACE(move.name);
        SetPoints(move.before);
        Join(ginTable);
        game.WaitGone(panel, 20);
        SetPoints(move.meanwhile);
        SetPoints(move.rivalsPoints, rival.Id());
        EndMatch(move.isWon);
        game.Wait(panel + "/Ranking", 60);
        for (const char* moment : {"-begins", "-moves", "-arrives", "-stays"})
            Save(move.name + std::string(moment), 0.55);
        if (move.rank != anyRank)
            EXPECT_EQ(game.Text(panel + "/Ranking/Rows/Me/Rank"), std::to_string(move.rank));
        game.Wait(panel + "/Points", move.points);
        game.WaitGone(panel, 30);
        EXPECT_TRUE(game.CanClick("ContestPanel/Open"));
        BackToLobby();
    }
}

TEST_F(Contests, ThePanelMakesRoomAtAKnockAndIsRightAfterAReconnect)
{
    constexpr int longTable = 430; // to 100 points
    Start();
    SetPoints(500); // fewer than any match brings
    player.Join(
        longTable,
        {.firstMover = server::North,
         .deals = {{.west = "AD4C6H8CJDQH2C9S0HKS", .north = "2S3S4S2H3H4H8D9D0D5C", .upCard = "7S"}}});
    game.Wait(panel + "/Ranking/Tip", "Reach rank 10*"); // opens with the panel
    Save("standing", 0.3);
    player.TakeFromPile();
    player.Sort();
    player.Knock();
    game.WaitGone("ContestPanel/Open", 2);
    player.WaitForNextRound();
    const std::string rank = game.Text("ContestPanel/Open/Place/Rank");

    game.Stop(Exit::Kill);
    game.Restart();
    game.Wait("ContestPanel/Open/Place/Rank", rank, 60);
    EXPECT_FALSE(game.IsVisible(panel));
    game.Click("ContestPanel/Open");
    game.Wait(panel + "/Ranking/Rows/Me", "*500");
    game.Click(panel + "/Ranking/Buttons/Leaders");
    game.Wait(panel + "/Leaders/First");
    Save("leaders");
    game.Click(panel + "/Leaders/Ranking");
    game.Wait(panel + "/Ranking/Rows/Me");
}

TEST_F(Contests, TheRankingClosesByItselfAndStaysAwayWithoutPoints)
{
    Start();
    SetPoints(1000);
    Join(ginTable);
    EndMatch();
    game.Click("Results/Skip", 60);
    WaitForControl(10);
    EXPECT_FALSE(game.IsVisible(panel));
    game.Click("ContestPanel/Open"); // shows it after all
    game.Wait(panel + "/Points", "+5,000*");
    game.WaitGone(panel, 30);
    BackToLobby();

    rummy51Player.Join(rummy51Table, {.firstMover = server::North});
    rummy51Player.WaitForTurn();
    game.WaitGone(panel, 10);
    EndMatch(false); // brings nothing there
    WaitForControl();
    EXPECT_FALSE(game.IsVisible(panel));
}

class ContestPrizes : public Contests {
protected:
    // Two contests end while the game is closed. The player wins the one and comes fifth in the other.
    void WinWhileAway()
    {
        using engine::data::Json;
        Start();
        const int won = Running()[0]->m_id;
        const int other = Running()[1]->m_id;
        ComeBackAfter(3 * 3600, [=, this] {
            const server::WirePlayer rival(server);
            const Json ranking =
                rival.Rest().Ask("/api/getContestsLeaderBoard", Json::Object({{"ctId", other}}))["pLs"];
            const auto points = [](const Json& points) { return Json::Object({{"points", points}}); };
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
    game.Wait("ContestWinPopup/Words/Place", "1st place");
    Save("first", 2);
    game.Click("ContestWinPopup/Claim");
    game.Wait("ContestWinPopup/Words/Place", "5th place");
    const int64_t first = Account().coins - before;
    EXPECT_GT(first, 10'000);
    Save("second", 2);
    game.Click("ContestWinPopup/Claim");
    game.WaitGone("ContestWinPopup");
    EXPECT_GT(Account().coins, before + first);
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 3);

    ComeBackAfter(60);
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("ContestWinPopup"));
    game.Click("Buttons/Contest");
    game.Wait("ContestsPopupView");
}

TEST_F(ContestPrizes, AnImpatientPlayerGetsEachOfThem)
{
    WinWhileAway();
    game.Wait("ContestWinPopup/Words/Place", "1st place");
    server.Inject({.where = "/api/claimContestPrize", .times = 2, .delay = 3s});
    while (game.IsVisible("ContestWinPopup")) {
        game.Key(Key::Back);
        if (game.CanClick("ContestWinPopup/Claim"))
            game.DoubleClick("ContestWinPopup/Claim");
        game.Run(0.1);
        ASSERT_FALSE(game.IsVisible("MessagePopup"));
    }
    ComeBackAfter(60);
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("ContestWinPopup"));
}

TEST_F(ContestPrizes, AClaimThatFailsCanBeLeftAndIsOfferedAgain)
{
    WinWhileAway();
    const int64_t before = Account().coins;
    server.Inject(
        {.where = "/api/claimContestPrize", .reply = R"({"claimContestPrize":{"sts":"F","eNr":1}})"});
    game.Click("ContestWinPopup/Claim");
    game.Wait("MessagePopup/Message", "This prize can no longer be collected.");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");
    EXPECT_EQ(Account().coins, before);
    game.Click("Buttons/Contest");
    game.Click("ContestsPopupView/CloseButton");

    ComeBackAfter(60);
    game.Wait("ContestWinPopup/Words/Place", "1st place");
}

TEST_F(Contests, AreRefreshedWhenOneEndsAlsoAfterAFailedRequest)
{
    Start();
    game.Stop();
    game.Skip(2 * 3600 - 60);
    engine::data::WriteFile("paytables/paytableData_1.json", R"({"pOId": 1, "pla)"); // cut off
    game.Restart();
    WaitForLobby();
    ASSERT_EQ(Running().size(), 2u);
    EXPECT_TRUE(Running().front()->FindActivePaytable());
    server.Inject({.where = "/api/getContests", .times = 2, .status = 503});
    game.Click("Buttons/Contest");
    game.Run(60);
    game.Wait("Row[0]/Time", "Calculating results");
    Save("calculating");
    game.WaitUntil([] { return Running().empty(); }, "the end of the contests", 5 * 60);
    EXPECT_FALSE(game.IsVisible("Row"));
    game.Wait("FutureRow[0]/Time", "01:5*");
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
    game.Wait("ContestBanner/JackpotText", largestPool());
    game.Wait("ContestBanner/TimerText", "01:*");
    Save("banner");
    game.Click("ContestBanner");
    game.Click("ContestsPopupView/CloseButton");
    game.WaitGone("ContestsPopupView");

    Join(otherTable);
    EndMatch();
    WaitForControl();
    game.Click("Controls/Lobby");
    game.Wait("Contest/JackpotText", largestPool(), 60);
    Save("offer");
    game.Click("Contest/closeBtn");
    game.Wait("ContestLeaders/Leaderboard Placeholder/1");
    game.Wait("ContestLeaders/PlayerRank", "--");
    Save("leaders");
    game.Click("ContestLeaders/Button_1");
    game.Wait("Table/Header", 60);
}

TEST_F(Contests, TheOfferWithTheLeaderboardStaysWhenItsContestEnds)
{
    StartInLobby({.level = 10, .games = 40, .features = {"contests"}});
    ComeBackAfter(2 * 3600 - 120);
    common::IMSController::Instance()->TriggerEvent(common::IMSController::EVENT_BACK_TO_LOBBY, false);
    game.Click("Contest/closeBtn");
    game.Wait("ContestLeaders/TimerText", "00:0*");
    game.Wait("ContestLeaders/TimerText", "Calculating results", 150);
    game.Wait("ContestLeaders/ContestEndText", "This contest has ended*");
    Save("ended");
}

TEST_F(Contests, HaveAHatOverTheOfferedTablesThatCount)
{
    StartInLobby({.level = 10, .features = {"contests"}, .campaigns = {"guest-tables"}});
    ComeBackAfter(4 * 3600 + 60); // the next contest also counts cheaper tables
    SetPoints(1000);
    game.Restart();
    WaitForLobby();
    game.Click("NextRoom");
    game.Wait("GuestTables/Item_3/Hat/Pool");
    EXPECT_FALSE(game.IsVisible("GuestTables/Item_1/Hat")) << "the table is too cheap";
    game.Wait("Hat/Time", "02:*");
    Save("hat");
    game.Wait("Hat/Rank", "Rank *", 10);
    game.WaitGone("Hat/Time", 2);
    Save("hat-rank");
}

}
