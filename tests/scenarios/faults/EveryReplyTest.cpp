// An evening on which the server's replies are wrong in one place after the other, and a sign-in on which
// each request fails once (docs/stress.md).
#include "scenarios/faults/Lies.h"
#include "scenarios/faults/PatientPlayer.h"
#include "scenarios/together/Balances.h"

#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/match/MatchServices.h"

#include <iostream>

using namespace engine::aliases;
using namespace std::chrono_literals;

namespace {

constexpr int shares = 200; // of all places in all replies; each evening has one of them

// What the client has to believe. Only a login tells the player's level, and any level is possible. A reply
// without running contests may leave their list out, and a race may end at any time.
constexpr std::string_view believed[] = {
    "/api/login /login/plr/lel", "/api/login /login/cOts", "/api/login /login/cOts/oGg",
    "/api/getContests /getContests/cOts", "/api/getContests /getContests/cOts/oGg",
    "/services/race/getUserPlanProgress /getUserPlanProgress/raceClientStateMark",
    // the coins after a purchase, which may be too few for the match that would tell them again
    "/api/purchase /purchase/cBe"};

bool IsReply(std::string_view where)
{
    return where.starts_with("/api/") || where.starts_with("/services/");
}

// The buttons of the features that run.
std::set<std::string> ButtonsOfLobby()
{
    std::set<std::string> paths;
    for (const auto& button : engine::FindAll<rummy::LobbyFooterBaseButton>())
        if (button->State() == rummy::LobbyFooterButtonState::Active)
            paths.insert(button->Object()->Parent()->Name() + "/" + button->Object()->Name());
    return paths;
}

std::vector<std::string> MissingButtons(const std::set<std::string>& expected)
{
    std::vector<std::string> missing;
    std::ranges::set_difference(expected, ButtonsOfLobby(), std::back_inserter(missing));
    return missing;
}

// They differ after a wrong answer that should have told of gems, because only a login tells the balance.
bool HasTheServersGems(app::Driver& game)
{
    const auto user = rummy::Models().user;
    return user->GetGemBalance() == game.Server().Account(user->userId).gems;
}

void WaitForButtons(app::Driver& game, const std::set<std::string>& expected)
{
    constexpr double limit = 60;
    for (double waited = 0; !MissingButtons(expected).empty() && waited < limit; ++waited)
        game.Run(1);
    EXPECT_EQ(MissingButtons(expected), std::vector<std::string>());
}

// Visits each feature and does what a player would do there. Anything can be missing.
void SpendTheEvening(app::Driver& game, PatientPlayer& player)
{
    const std::vector<const char*> ways[] = {
        {"DailyBonus/Collect", "DailyBonusPopup/Collect"},
        {"Buttons/Quest", "Stage1/CollectButton"},
        {"LeftPanel/BattlePassButton", "Step1/Free/Collect"},
        {"Buttons/AlbumButton", "PacksButton", "Piles/Pack1"},
        {"Buttons/Bingo", "FirstGuide/Panel/Paper/Collect", "Controls/Bottom/DrawOne"},
        {"Buttons/Monopoly", "Guide/Screen/Panel/Collect", "RollButton"},
        {"Buttons/Picker", "Box1"},
        {"Buttons/MiniGame", "Start/Climb", "Row/Box1"},
        {"Buttons/Race", "Join/Join"},
        {"Buttons/Contests", "ContestsPopupView/Tabs"},
        {"Buttons/Missions", "DailyMissionPopup/[Collect]"},
        {"PiggyHeaderView", "PiggyPopup/Buy", "TestStoreDialog/Buy"},
        {"BuyGems", "CashierItem1/Button", "TestStoreDialog/Buy"},
    };
    for (const auto& way : ways) {
        for (const char* path : way) {
            player.TryClick(path);
            game.Run(2.5);
        }
        game.Run(3);
        player.ReachLobby();
    }
    constexpr int ginInOneRound = 110;
    player.TryToPlay(ginInOneRound, 60);
}

// Goes back to the lobby with the back key alone, or with the mouse alone.
bool Leave(app::Driver& game, PatientPlayer& player, bool byMouse)
{
    constexpr int steps = 25; // an offer or a question can follow
    constexpr const char* ways[] = {"Close*",    "closeBtn", "Screen/Back", "[OK]",
                                    "[Collect]", "[Leave]",  "[Not now]",   "[Next]"};
    for (int step = 0; step < steps && !player.IsLobbyClear(); ++step) {
        if (byMouse)
            std::ranges::any_of(ways, [&](const char* way) { return player.TryClick(way); }) ||
                player.TryOnlyControl();
        else
            game.Key(engine::render::Key::Back);
        game.Run(1);
    }
    if (!player.IsLobbyClear())
        game.Screenshot("stuck");
    return player.IsLobbyClear();
}

void ExpectThatEachButtonOpensWhatCanBeLeft(app::Driver& game, PatientPlayer& player)
{
    for (const std::string& button : ButtonsOfLobby()) {
        for (const bool byMouse : {true, false}) {
            SCOPED_TRACE(Format("{0}, {1}", button, byMouse ? "mouse" : "back key"));
            game.Click(button);
            game.Run(4);
            EXPECT_FALSE(player.IsLobbyClear()) << "nothing has opened";
            EXPECT_TRUE(Leave(game, player, byMouse));
            player.ReachLobby();
        }
    }
}

void SpendAnEveningAmongLies(int share)
{
    SCOPED_TRACE(Format("STRESS_SEED={0}", share));
    TestDriver game(Format("Faults/Replies-{0}", share));
    game.IgnoreErrors(""); // the client may complain as it likes
    PlaceServers(game, uint64_t(share));
    PatientPlayer player(game, uint64_t(share));
    engine::data::Random random{uint64_t(share)};
    std::set<std::string> told;
    const auto lie = [&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (!IsReply(where))
            return std::nullopt;
        const auto change = [&, where = std::string(where)](const std::string& honest) {
            const auto isChosen = [&](const std::string& place) {
                const std::string name = where + " " + place;
                return std::ranges::find(believed, name) == std::end(believed) &&
                       std::hash<std::string>()(name) % shares == size_t(share % shares) &&
                       told.insert(name).second;
            };
            return WithLiesIn(honest, isChosen, random);
        };
        return server::Fault{.change = change};
    };
    try {
        game.Start(
            {.level = 20, .coins = 500'000, .gems = 300, .features = {"all"}, .campaigns = {"everyday"}});
        player.ReachLobby();
        const std::set<std::string> buttons = ButtonsOfLobby();
        game.Server().SetFaultPolicy(lie);
        game.Restart();
        player.ReachLobby();
        SpendTheEvening(game, player);

        game.Server().SetFaultPolicy({});
        player.wantsToQuit = true;
        player.ReachLobby();
        // What a wrong answer has hidden comes with the next login.
        if (!MissingButtons(buttons).empty() || !HasTheServersGems(game)) {
            game.Restart();
            player.ReachLobby();
        }
        WaitForButtons(game, buttons);
        player.ReachLobby();
        ExpectThatEachButtonOpensWhatCanBeLeft(game, player);
        ExpectTheServersBalancesEverywhere(game, player);
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    if (testing::Test::HasFailure())
        for (const std::string& place : told)
            std::cout << "lie: " << place << std::endl;
    std::cout << "tally lie " << share << " " << told.size() << std::endl;
    game.Stop();
    game.TakeProblems();
}

}

TEST(Faults, OfEachReply)
{
    const int first = LengthOfRun("STRESS_SEED", 1);
    const int evenings = LengthOfRun("STRESS_REPLIES", 2);
    for (int share = first; share < first + evenings; ++share) {
        std::cout << "evening " << share << std::endl; // for a crash
        SpendAnEveningAmongLies(share);
    }
}

// No feature may take a failure for the answer that there is none.
TEST(Faults, OfEachRequestOfTheSignIn)
{
    TestDriver game("Faults/SignIn");
    PlaceServers(game, uint64_t(LengthOfRun("STRESS_SEED", 1)));
    game.IgnoreErrors(""); // each request reports its failure
    PatientPlayer player(game);
    game.Start({.level = 20, .features = {"all"}, .campaigns = {"everyday"}});
    player.ReachLobby();
    const std::set<std::string> buttons = ButtonsOfLobby();
    EXPECT_GT(buttons.size(), 4u);
    for (const server::Fault& fault :
         {server::Fault{.status = 503}, server::Fault{.cutAfter = true}, server::Fault{.reply = "<html>"}}) {
        std::set<std::string> failed;
        game.Stop();
        game.Server().SetFaultPolicy([&](std::string_view where, std::string_view) {
            const bool isNew = IsReply(where) && failed.insert(std::string(where)).second;
            return isNew ? std::optional(fault) : std::nullopt;
        });
        game.Restart();
        player.ReachLobby();
        WaitForButtons(game, buttons);
        EXPECT_GT(failed.size(), 10u);
    }
    game.TakeProblems();
}
