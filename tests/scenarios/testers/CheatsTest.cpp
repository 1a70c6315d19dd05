// The panels with which testers change the match at the table and their games in the features.
#include "support/MatchScenario.h"
#include "support/Rummy51Player.h"

#include "common/base/Log.h"
#include "engine/ui/Toggle.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/miniGame/RummyMiniGameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "server/World.h"

using server::North;
using server::West;

namespace {

constexpr int toHundredPoints = 130;
constexpr int rummy51 = 112;

// The panels are driven through clicks, and the effect is then read from the server's account, the
// match or the game's own models. Tests call Start, except the last one, which needs an account
// that is no tester.
class TestersCheats : public MatchScenario {
protected:
    void Start(app::Setup setup = {.level = 18})
    {
        // Both flags are set whatever the caller gives. A setup given by the caller replaces the
        // default as a whole, so {.games = 30} no longer has level 18.
        setup.isTester = setup.testTools = true;
        StartInLobby(setup);
    }
    // The same entry opens different panels: "Table" brings CheatMenuPopup at Gin and
    // Rummy51CheatMenuPopup at Rummy 51.
    void OpenMenu(const std::string& panel)
    {
        game.Click("TestersMenu/Open");
        game.Click("TestersMenu/List/" + panel);
    }
    // Presses the button of an operation in the panel.
    void Run(const std::string& operation, const std::string& value)
    {
        // The panel must be open already. Type has no target of its own, so the click on the field
        // has to come first. The game runs on at the end so that callers can read the account
        // right after. Operations that offer options instead of a field are clicked step by step
        // in the tests.
        const std::string row = "Methods/" + operation;
        game.Click(row + "/Field");
        game.Type(value);
        game.Click(row + "/Button");
        game.Run(2);
    }
};

}

TEST_F(TestersCheats, ChooseHowAGinRoundEnds)
{
    // A round that hits the wall has no winner, hence the optional seat. Rows that end with a
    // knock leave out isGin, which is then false.
    const struct {
        std::string button;
        std::optional<server::Seat> winner;
        bool isGin = false;
    } results[] = {
        {"WinRoundGin", North, true}, {"HitTheWall", std::nullopt}, {"LoseRoundGin", West, true},
        {"LoseRoundKnock", West},     {"WinRoundKnock", North},     {"WinGameGin", North, true},
        {"WinGameKnock", North},      {"LoseGameGin", West, true},  {"LoseGameKnock", West},
    };
    Start();
    for (const auto& [button, winner, isGin] : results) {
        SCOPED_TRACE(button);
        // The table stays after a round that doesn't end the match, so the next button is tried in
        // the next round. After a finished match the test is back in the lobby and has to join
        // again.
        if (game.IsVisible("Table"))
            player.WaitForNextRound();
        else
            player.Join(toHundredPoints, {.firstMover = North});
        // The offer to pass or take has to be answered first. In any other kind of turn the menu
        // is opened at once.
        if (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
            player.TakeFromPile();
        OpenMenu("Table");
        game.Click("CheatMenuPopup/" + button);
        // Set anew for each button, so the comparison is on again for the rounds after HitTheWall.
        player.comparesWithServer = button != "HitTheWall"; // the answer doesn't tell the stock's new length
        player.PlayRound();
        const server::MatchState match = player.Match();
        EXPECT_EQ(match.round.result->winner, winner);
        EXPECT_EQ(match.round.result->isGin, isGin);
        // Buttons with "Game" in their name must end the match. For the others either outcome is
        // fine: WinRoundGin may also bring the last points that were needed.
        EXPECT_TRUE(match.winner || button.find("Game") == button.npos);
        if (match.winner)
            BackToLobby();
    }
}

TEST_F(TestersCheats, ChooseTheGapAtTheEndOfAGinMatch)
{
    Start();
    player.Join(toHundredPoints, {.firstMover = North});
    player.WaitForTurn();
    OpenMenu("Table");
    // Without this wait the next check could pass just because the popup isn't there yet.
    game.Wait("CheatMenuPopup/Gap");
    EXPECT_FALSE(game.CanClick("CheatMenuPopup/Win")) << "there is no number yet";
    game.Click("CheatMenuPopup/Gap");
    game.Type("17");
    game.Screenshot("gin");
    game.Click("CheatMenuPopup/Lose");
    game.Wait("Results");
    const auto& scores = player.Match().scores;
    // After Lose it is West who leads, so the typed 17 is West's score minus North's.
    EXPECT_EQ(scores[West] - scores[North], 17);
}

TEST_F(TestersCheats, HaveOtherCardsDealtAtRummy51)
{
    Start();
    // Hides the fixture's player, whose turns are those of Gin.
    Rummy51Player player(game);
    player.Join(rummy51, {.firstMover = North});
    player.WaitForTurn();
    game.Click("Rummy51Debug/ShowHide");
    game.Wait("Rummy51Debug/Texts/State", "Game State : PlayerTurnDraw");
    game.Wait("Rummy51Debug/Texts/Player", "*\nplayer position : N\n*");
    game.Wait("Rummy51Debug/Texts/Cards", "oppoNumCards:13");
    // Drawing moves the state from PlayerTurnDraw to PlayerTurnDiscard, and the debug panel must
    // follow. The cheats below are then used before North has discarded.
    player.Draw();
    game.Wait("Rummy51Debug/Texts/State", "Game State : PlayerTurnDiscard");
    // A choice closes the popup, so the menu is opened again for each button.
    const auto choose = [&](const std::string& button) {
        OpenMenu("Table");
        game.Click("Rummy51CheatMenuPopup/" + button);
        game.WaitGone("Rummy51CheatMenuPopup");
        game.Run(1);
        player.WaitForTurn(); // compares the table with the server's
    };
    choose("OwnJokers");
    EXPECT_TRUE(player.Hand().Contains(rummy::Card("*J")));
    EXPECT_TRUE(player.Hand().Contains(rummy::Card("$J")));
    game.Screenshot("table");
    choose("OwnContract");
    // Three kings, then three queens, two letters for each card. They can only be laid if the
    // button really put them into the hand.
    player.Lay("KCKDKS");
    player.Lay("QCQDQH");
    choose("HitTheWall");
    EXPECT_EQ(player.Stock(), 2);
    // Not done with choose, because the screenshot is taken while the popup is open and Lose
    // leaves no further turn to wait for.
    OpenMenu("Table");
    game.Wait("Rummy51CheatMenuPopup");
    game.Run(0.5);
    game.Screenshot("rummy51");
    game.Click("Rummy51CheatMenuPopup/Lose");
    player.PlayRound();
    EXPECT_EQ(player.Match().round.result->winner, West);
}

TEST_F(TestersCheats, ChangeTheirGameOnTheScreenOfAFeature)
{
    Start({.level = 18, .features = {"board", "race"}});
    // Marked on the server before the screen is opened, so the account counts as guided by then.
    server.Change(app::Driver::PlayerId,
                  [](server::Player& account) { account.records["board"].Set("isGuided", true); });
    game.Click("Footer/Monopoly");
    game.Click("MonopolyLounge/Cheats/Button");
    game.Screenshot("board");
    // The two operations are checked at different ends: the number of dice on the screen, the tier
    // in the server's record.
    Run("SetDicesAmount", "42");
    game.Wait("MonopolyLounge/[×42]");
    Run("SetTier", "2");
    EXPECT_EQ(Account().records["board"]["tier"].Int(), 2);
    // Opened from the lounge, the panel starts in the feature's folder. A click on that folder
    // leads to RummyQA, which the entry "Features" of the menu shows at once.
    game.Click("Folders/Monopoly");
    game.Wait("RummyQA");
    game.Click("Cheats/CloseButton");
    game.Click("MonopolyLounge/CloseButton");
    game.WaitGone("MonopolyLounge");

    game.Click("Buttons/Race");
    game.Click("Introduction/Panel/OK");
    game.Click("RacePopup/Cheats/Button");
    // This feature has a panel of its own, with other names than "Methods/...", so Run can't be
    // used.
    game.Click("RaceCheats/Items");
    game.Type("3");
    game.Click("RaceCheats/SetItems");
    game.Run(1);
    EXPECT_EQ(Account().records["race"]["items"].Int(), 3);
}

TEST_F(TestersCheats, CompleteBingoCardsOnTheOpenScreen)
{
    Start({.level = 18, .features = {"bingo"}});
    server.Change(app::Driver::PlayerId,
                  [](server::Player& account) { account.records["bingo"].Set("isGuided", true); });
    game.Click("Buttons/Bingo");
    game.Click("Explanations/Panel/Understood");
    game.Click("BingoPopup/Cheats/Button");
    game.ScrollTo("Methods/AwardTiers/Field");
    // The numbers count from zero and are those of Card[0] to Card[2], which are collected below.
    // That makes the 3 in the record at the end.
    Run("AwardTiers", "0,1,2");
    game.Click("Cheats/CloseButton");
    game.Run(1);
    game.Screenshot("completed");
    EXPECT_FALSE(game.CanClick("Controls/Bottom/DrawOne")) << "the prizes come first";
    for (const char* card : {"0", "1", "2"}) {
        game.Click("Cards/Card[" + std::string(card) + "]/Collect/Button");
        // Collecting starts a sequence, and the next card is clicked only when the controller
        // accepts input again.
        game.WaitUntil([] { return rummy::BingoService::Instance()->Controller()->isInteractable(); },
                       "the end of the sequence");
    }
    EXPECT_EQ(Account().records["bingo"]["collected"].Int(), 3);
}

TEST_F(TestersCheats, ChangeTheirGamesFromAnywhere)
{
    Start({.level = 18, .features = {"bingo", "minigame", "pass"}});
    // Goes on in steps of six hours until both seasons run at the same time, as the test needs the
    // two together.
    while (!rummy::RummyBattlePassController::Instance()->IsActive() ||
           !rummy::RummyMiniGameController::Instance()->IsActive()) {
        ComeBackAfter(6 * 3600);
        game.Run(2);
    }
    cardGames::PopupManager::Instance()->RemoveAllPopups(); // the gift of tickets
    game.Click("Buttons/MiniGame");
    game.Click("MiniGameView/Cheats/Button");
    Run("SkipStages", "5");
    game.Click("Cheats/CloseButton");
    // The typed number is one higher than the model's: 5 leads to CurrentStage 4.
    EXPECT_EQ(features::minigame::MiniGamesController::Instance()->Model()->CurrentStage, 5 - 1)
        << "the screen follows";
    game.Click("MiniGameView/CloseButton");
    game.WaitGone("MiniGameView");

    OpenMenu("Features");
    game.Click("Folders/MiniGame");
    // Read before the award, so that the check holds for any balance the account starts with.
    const int64_t gems = Account().gems;
    Run("AwardGems", "30");
    EXPECT_EQ(Account().gems, gems + 30);
    game.Click("Folders/BattlePass");
    // The tier is chosen from a list and not typed, so these clicks take the place of Run.
    game.Click("Methods/SetTier/Options");
    game.Click("Methods/SetTier/Options/[Owned]");
    game.Click("Methods/SetTier/Button");
    game.WaitUntil(
        [] { return rummy::RummyBattlePassController::Instance()->Model()->HasEligiblePaidPlan(); },
        "the pass");
    game.Screenshot("pass");
    game.Click("Cheats/CloseButton");

    OpenMenu("Bingo");
    game.Click("BingoCheats/Numbers");
    // The empty place between the commas makes the whole input invalid. The popup stays open after
    // the message, and the bar is set in it next.
    game.Type("5,,7");
    game.Click("BingoCheats/Draw");
    game.Wait("BingoCheats/Toast", "Please enter only valid numbers, separated by a comma");
    game.Run(0.5);
    game.Screenshot("bingo");
    game.Click("BingoCheats/Bar");
    game.Type("50%");
    game.Click("BingoCheats/SetBar");
    game.WaitGone("BingoCheats");
    game.Run(2);
    // Only more than zero is asked for, so the test doesn't depend on how many points half a bar
    // has.
    EXPECT_GT(Account().records["bingo"]["points"].Int(), 0);
}

TEST_F(TestersCheats, ChooseTheFacesOfCardsAndForgetTheirGames)
{
    // Starts with games played, so that the reset at the end has something to remove.
    Start({.games = 30});
    const auto face = [] {
        return rummy::TableGraphicsLoader::Instance()->CardModelToSprite(rummy::Card("KS"));
    };
    const auto before = face();
    OpenMenu("Features");
    game.Click("RummyQA/AlternativeFaces");
    game.Run(0.5);
    game.Screenshot("general");
    EXPECT_NE(face(), before);
    game.Click("Cheats/CloseButton");
    // Opened afresh to see that the toggle shows the stored choice and not just the last click.
    OpenMenu("Features");
    EXPECT_TRUE(game.Find("RummyQA/AlternativeFaces")->Get<engine::ui::Toggle>()->IsOn());
    game.Click("RummyQA/ResetGin");
    // The game's own model has to change first; the server's count and the closed panel are
    // checked after that.
    game.WaitUntil([] { return rummy::RummyModelManager::Instance()->m_user->IsNeverPlayedInThisApp(); },
                   "the changed account");
    EXPECT_EQ(Account().ginGames, 0);
    EXPECT_FALSE(game.IsVisible("RummyQA"));
}

TEST_F(TestersCheats, ReadTheLogAtTheTable)
{
    Start();
    player.Join(110);
    player.WaitForTurn();
    game.Click("Header/Log/Show");
    game.Run(1);
    // The line is very long on purpose. Only its beginning is looked for, so the check holds
    // wherever the console wraps or ends it.
    common::LogWarning("a line for the tester " + std::string(500, 'x'));
    game.Run(1);
    EXPECT_NE(game.Text("Log/Console").find("Warning - General - a line for the tester xxx"),
              std::string::npos)
        << game.Text("Log/Console");
    // The same button shows and hides the console.
    game.Click("Header/Log/Show");
    game.WaitGone("Log/Console");
}

TEST_F(TestersCheats, AreNobodyElse)
{
    // Not through Start, which would make the account a tester. The tools are on, so they alone
    // must not bring the menu.
    StartInLobby({.level = 18, .testTools = true, .features = {"board"}});
    // Gives the menu time to appear, as it would for a tester; otherwise its absence would prove
    // little.
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("TestersMenu"));
    game.Click("Footer/Monopoly");
    game.Wait("MonopolyLounge/CloseButton");
    EXPECT_EQ(game.Count("MonopolyLounge/Cheats/Button"), 0);
    server.RunFeatures({"all"});
    server.Access([](server::World& world) {
        server::Player& player = *world.players.Find(app::Driver::PlayerId);
        int cheats = 0;
        // "heat" without its first letter finds both "Cheat" and "cheat".
        for (const std::string& path : world.api.Paths())
            if (path.find("heat") != path.npos || path.starts_with("/services/admin") ||
                path.starts_with("/services/agentsmith")) {
                ++cheats;
                // Each of these services must refuse the account with the status "F", even for an
                // empty request.
                EXPECT_EQ(world.api.Run(path, player, server::Json::Object())["sts"].Text(), "F") << path;
            }
        // Keeps the loop from passing because it found hardly any paths.
        EXPECT_GT(cheats, 40);
    });
}
