// The contests, from the unlock to the prizes. Two are running when the clock starts, for two more hours.
#include "support/GinPlayer.h"
#include "support/Rummy51Player.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FormatUtils.h"
#include "rummy/match/GameController.h"

namespace {

constexpr int ginTable = 410;     // buy-in 2,500
constexpr int otherTable = 110;   // too cheap for a contest
constexpr int rummy51Table = 413; // buy-in 5,000
const std::string panel = "ContestPanel/Panel";

class Contests : public Scenario {
protected:
    void Start(int level = 10)
    {
        StartInLobby({.level = level, .coins = 200'000, .isTester = true, .features = {"contests"}});
    }
    void Join(TablePlayer& player, int table)
    {
        player.Join(table, {.firstMover = server::North});
        player.WaitForTurn();
    }
    void EndMatch(bool isWon = true)
    {
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(isWon, 60);
        game.Wait("Results");
    }
    void BackToLobby()
    {
        game.WaitUntil([this] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results", 60);
        game.Click("Controls/Lobby");
        game.WaitGone("Results");
        WaitForLobby();
    }
    std::string FirstContest() { return std::to_string(Running().front()->m_id); }
    static const cardGames::ContestsList::Contests& Running()
    {
        return cardGames::ModelManager::Instance()->m_contestList->OngoingContests();
    }
    // In the contest for gin.
    void SetPoints(int64_t points)
    {
        server.Change(app::Driver::PlayerId, [&](server::Player& account) {
            using engine::data::Json;
            account.records["contests"].Set(
                "entries", Json::Object({{FirstContest(), Json::Object({{"points", points}})}}));
        });
    }
    void Save(const std::string& name, double after = 1)
    {
        game.Run(after);
        game.Screenshot(name);
    }

    GinPlayer player{game};
    Rummy51Player rummy51Player{game};
};

TEST_F(Contests, AreAnnouncedOnceAndMarkTheirTables)
{
    Start(9);
    EXPECT_FALSE(game.CanClick("Buttons/Contest"));
    EXPECT_EQ(game.Count("Icons/Contest"), 0);
    server.Change(app::Driver::PlayerId, [](server::Player& account) { account.xp = 899; });
    Join(player, otherTable);
    EXPECT_FALSE(game.IsVisible("ContestPanel/Open"));
    EndMatch();
    game.Click("OverlayTableUnlocked", 60);
    game.Wait("ContestsUnlockPopup");
    Save("unlocked");
    game.Click("ContestsUnlockPopup");
    game.Click("QuestUnlockedPopup"); // They open at the same level.
    BackToLobby();
    game.Wait("Buttons/Contest/Timer", "01:*");

    Join(player, otherTable);
    EndMatch();
    BackToLobby(); // A second announcement would be in the way.
    for (int room = 0; room < 3; ++room) {
        game.Click("NextRoom");
        game.Run(1);
    }
    EXPECT_TRUE(game.IsVisible("Table1/Icons/Contest"));
    Save("marks");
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
    game.Wait("Row[0]/Table/InfoBubbles", "*Available at all tables*");
    Save("bubble");
    game.Click("Row[0]/Table/InfoBubbles/Catcher");
    game.Click("Group[0]/Heading");
    game.Wait("CompletedRow");
    Save("completed");

    game.Click("Row[0]/Players");
    game.Wait("Leaderboard/List/LeaderboardRow");
    game.Wait("Leaderboard/OwnRow", "*Guest*"); // below the rows in sight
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
    game.Wait(panel + "/Intro", isGin ? "play 1 game to enter" : "win 1 game to enter");
    Save("intro");
    game.WaitGone(panel, 10);
    atTable.WaitForTurn();

    game.Click("ContestPanel/Open");
    game.Click(panel + "/Intro/Rules");
    game.Wait(panel + "/Info", "*Entry 2x*");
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
    Join(player, ginTable);
    EndMatch(false);
    game.Wait(panel + "/Points", "*POINTS", 60);
    for (const char* moment : {"begins", "moves", "arrives", "stays"})
        Save(moment, 0.45);
    game.Wait(panel + "/Points", "YOUR RANK*", 60);
    Save("rank", 0.5);
    game.WaitGone(panel, 30);
    BackToLobby();
}

TEST_F(Contests, ARankingAnimationShowsHowThePlayerHasMoved)
{
    const struct {
        const char* name;
        int64_t before; // the player's points
        bool isWon;
    } moves[] = {
        {"up-by-many", 1000, true},
        {"to-the-top", 36'000, true},
        {"stays-first", 90'000, false},
    };
    Start();
    for (const auto& move : moves) {
        SCOPED_TRACE(move.name);
        SetPoints(move.before);
        Join(player, ginTable);
        game.WaitGone(panel, 20);
        EndMatch(move.isWon);
        game.Wait(panel + "/Ranking", 60);
        for (const char* moment : {"-begins", "-moves", "-arrives", "-stays"})
            Save(move.name + std::string(moment), 0.55);
        game.WaitGone(panel, 30);
        EXPECT_TRUE(game.CanClick("ContestPanel/Open"));
        BackToLobby();
    }
}

}
