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

class TestersCheats : public MatchScenario {
protected:
    // Both tester flags are set on the copy of the setup, so a test that passes its own setup
    // can't forget them. AreNobodyElse goes round this method, because it needs the tools without
    // the tester.
    void Start(app::Setup setup = {.level = 18})
    {
        setup.isTester = setup.testTools = true;
        StartInLobby(setup);
    }
    void OpenMenu(const std::string& panel)
    {
        m_game.Click("TestersMenu/Open");
        m_game.Click("TestersMenu/List/" + panel);
    }
    // Presses the button of an operation in the panel.
    void Run(const std::string& operation, const std::string& value)
    {
        // The rows of a panel are named after their operations. The field is clicked before typing
        // so that the text goes into it and not into a field used earlier. An operation with a
        // list of options instead of a field can't be run this way.
        const std::string row = "Methods/" + operation;
        m_game.Click(row + "/Field");
        m_game.Type(value);
        m_game.Click(row + "/Button");
        // Two seconds pass so that the operation can take effect before the caller reads the
        // account or the screen.
        m_game.Run(2);
    }
};

}

// One session goes through nine endings. A pass either goes on at the table that the last one left
// or joins a new match, depending on whether the last ending also decided the match.
TEST_F(TestersCheats, ChooseHowAGinRoundEnds)
{
    // A round that hits the wall has no winner, hence the optional seat. North is the player and
    // West the opponent, so the Win buttons expect North and the Lose buttons West.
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
        // A table on the screen means that the last match is still undecided, and joining again
        // would be wrong there.
        if (m_game.IsVisible("Table"))
            m_player.WaitForNextRound();
        else
            m_player.Join(toHundredPoints, {.firstMover = North});
        // A round can begin with the choice to pass or take. It is settled here, before the menu
        // changes the cards.
        if (m_player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
            m_player.TakeFromPile();
        OpenMenu("Table");
        m_game.Click("CheatMenuPopup/" + button);
        // This is set anew in each pass, so the comparison that HitTheWall turns off is back for
        // LoseRoundGin.
        m_player.comparesWithServer =
            button != "HitTheWall"; // the answer doesn't tell the stock's new length
        m_player.PlayRound();
        const server::MatchState match = m_player.Match();
        EXPECT_EQ(match.round.result->winner, winner);
        EXPECT_EQ(match.round.result->isGin, isGin);
        // This reads as an implication: a button with "Game" in its name must decide the match. A
        // round button may do so too, when the points of the earlier rounds add up to enough.
        EXPECT_TRUE(match.winner || button.find("Game") == button.npos);
        // Leaving takes the table off the screen, which makes the next pass join a new match.
        if (match.winner)
            BackToLobby();
    }
}

TEST_F(TestersCheats, ChooseTheGapAtTheEndOfAGinMatch)
{
    Start();
    m_player.Join(toHundredPoints, {.firstMover = North});
    m_player.WaitForTurn();
    OpenMenu("Table");
    m_game.Wait("CheatMenuPopup/Gap");
    EXPECT_FALSE(m_game.CanClick("CheatMenuPopup/Win")) << "there is no number yet";
    m_game.Click("CheatMenuPopup/Gap");
    m_game.Type("17");
    m_game.Screenshot("gin");
    m_game.Click("CheatMenuPopup/Lose");
    m_game.Wait("Results");
    // The results on the screen and the match on the server are two things, so the winner is
    // waited for separately before the scores are read.
    m_game.WaitUntil([this] { return m_player.Match().winner.has_value(); }, "the end of the match");
    // Binding the reference to a member keeps the whole match state alive, even if Match returns a
    // temporary.
    const auto& scores = m_player.Match().scores;
    // Lose gives the match to West, so West's score minus North's is the typed gap with a positive
    // sign.
    EXPECT_EQ(scores[West] - scores[North], 17);
}

TEST_F(TestersCheats, HaveOtherCardsDealtAtRummy51)
{
    Start();
    // The fixture's m_player plays gin, so this table needs a player of its own on the same
    // driver.
    Rummy51Player player(m_game);
    player.Join(rummy51, {.firstMover = North});
    player.WaitForTurn();
    m_game.Click("Rummy51Debug/ShowHide");
    m_game.Wait("Rummy51Debug/Texts/State", "Game State : PlayerTurnDraw");
    m_game.Wait("Rummy51Debug/Texts/Player", "*\nplayer position : N\n*");
    m_game.Wait("Rummy51Debug/Texts/Cards", "oppoNumCards:13");
    player.Draw();
    m_game.Wait("Rummy51Debug/Texts/State", "Game State : PlayerTurnDiscard");
    // This is for buttons after which the player's turn goes on. Lose is clicked without it
    // further down, since the round ends there and no turn would come.
    const auto choose = [&](const std::string& button) {
        OpenMenu("Table");
        m_game.Click("Rummy51CheatMenuPopup/" + button);
        m_game.WaitGone("Rummy51CheatMenuPopup");
        m_game.Run(1);
        player.WaitForTurn(); // compares the table with the server's
    };
    // The cheats are used after the draw, so the state is PlayerTurnDiscard and the player may lay
    // cards at once.
    choose("OwnJokers");
    EXPECT_TRUE(player.Hand().Contains(rummy::Card("*J")));
    EXPECT_TRUE(player.Hand().Contains(rummy::Card("$J")));
    m_game.Screenshot("table");
    choose("OwnContract");
    // Three kings and three queens count 30 points each. Together they make 60, which is more than
    // the 51 that a first laying needs.
    player.Lay("KCKDKS");
    player.Lay("QCQDQH");
    choose("HitTheWall");
    EXPECT_EQ(player.Stock(), 2);
    OpenMenu("Table");
    m_game.Wait("Rummy51CheatMenuPopup");
    m_game.Run(0.5);
    m_game.Screenshot("rummy51");
    m_game.Click("Rummy51CheatMenuPopup/Lose");
    player.PlayRound();
    EXPECT_EQ(player.Match().round.result->winner, West);
}

TEST_F(TestersCheats, ChangeTheirGameOnTheScreenOfAFeature)
{
    // The braces replace the default setup as a whole, so the level has to be repeated beside the
    // features.
    Start({.level = 18, .features = {"monopoly", "race"}});
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records["board"].Set("isGuided", true); });
    m_game.Click("Footer/Monopoly");
    m_game.Click("MonopolyLounge/Cheats/Button");
    m_game.Screenshot("board");
    Run("SetDicesAmount", "42");
    m_game.Wait("MonopolyLounge/[×42]");
    Run("SetTier", "2");
    // The dice are checked on the screen and the tier in the server's record, so between them both
    // ends of an operation are covered.
    EXPECT_EQ(Account().records["board"]["tier"].Int(), 2);
    // The panel was opened from the feature and shows its folder already. A click on the folder
    // here leads to the general page.
    m_game.Click("Folders/Monopoly");
    m_game.Wait("RummyQA");
    m_game.Click("Cheats/CloseButton");
    m_game.Click("MonopolyLounge/CloseButton");
    m_game.WaitGone("MonopolyLounge");

    m_game.Click("Buttons/Race");
    m_game.Click("Introduction/Panel/OK");
    m_game.Click("RacePopup/Cheats/Button");
    // The race has a panel of its own without rows of methods, so Run doesn't fit and the steps
    // are written out.
    m_game.Click("RaceCheats/Items");
    m_game.Type("3");
    m_game.Click("RaceCheats/SetItems");
    m_game.Run(1);
    EXPECT_EQ(Account().records["race"]["items"].Int(), 3);
}

TEST_F(TestersCheats, CompleteBingoCardsOnTheOpenScreen)
{
    Start({.level = 18, .features = {"bingo"}});
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records["bingo"].Set("isGuided", true); });
    m_game.Click("Buttons/Bingo");
    m_game.Click("Explanations/Panel/Understood");
    m_game.Click("BingoPopup/Cheats/Button");
    m_game.ScrollTo("Methods/AwardTiers/Field");
    Run("AwardTiers", "0,1,2");
    m_game.Click("Cheats/CloseButton");
    m_game.Run(1);
    m_game.Screenshot("completed");
    EXPECT_FALSE(m_game.CanClick("Controls/Bottom/DrawOne")) << "the prizes come first";
    for (const char* card : {"0", "1", "2"}) {
        m_game.Click("Cards/Card[" + std::string(card) + "]/Collect/Button");
        // Collecting plays a sequence during which the controller takes no input. Without this
        // wait, the click on the next card could be lost.
        m_game.WaitUntil([] { return rummy::BingoService::Instance()->Controller()->IsInteractable(); },
                         "the end of the sequence");
    }
    EXPECT_EQ(Account().records["bingo"]["collected"].Int(), 3);
}

TEST_F(TestersCheats, ChangeTheirGamesFromAnywhere)
{
    Start({.level = 18, .features = {"bingo", "miniGame", "battlePass"}});
    // The two features are not active at every hour. The clock moves on in steps of six hours
    // until a sign-in finds both active at the same time.
    while (!rummy::RummyBattlePassController::Instance()->IsActive() ||
           !rummy::RummyMiniGameController::Instance()->IsActive()) {
        ComeBackAfter(6 * 3600);
        m_game.Run(2);
    }
    // The news lie over the lobby in this order and have to be closed before its buttons can be
    // clicked.
    for (const char* news : {"ClimbTicket/closeBtn", "HarvestHome/closeBtn"})
        m_game.Click(news);
    m_game.Click("Buttons/MiniGame");
    m_game.Click("MiniGameView/Cheats/Button");
    Run("SkipStages", "5");
    m_game.WaitGone("MiniGameView"); // The next opening shows the change.
    m_game.Click("Buttons/MiniGame");
    m_game.Wait("MiniGameView");
    // The model counts from zero, so the typed 5 becomes stage 4.
    EXPECT_EQ(features::miniGame::MiniGamesController::Instance()->Model()->currentStage, 5 - 1);
    m_game.Click("MiniGameView/CloseButton");
    m_game.WaitGone("MiniGameView");

    OpenMenu("Features");
    m_game.Click("Folders/MiniGame");
    const int64_t gems = Account().gems;
    Run("AwardGems", "30");
    EXPECT_EQ(Account().gems, gems + 30);
    m_game.Click("Folders/BattlePass");
    // This SetTier offers options instead of a field, so Run can't be used.
    m_game.Click("Methods/SetTier/Options");
    m_game.Click("Methods/SetTier/Options/[Owned]");
    m_game.Click("Methods/SetTier/Button");
    m_game.WaitUntil(
        [] { return rummy::RummyBattlePassController::Instance()->Model()->HasEligiblePaidPlan(); },
        "the pass");
    m_game.Screenshot("pass");
    m_game.Click("Cheats/CloseButton");

    OpenMenu("Bingo");
    m_game.Click("BingoCheats/Numbers");
    // Between the two commas there is no number. The input is refused with a toast and the panel
    // stays open, so the bar can be set next.
    m_game.Type("5,,7");
    m_game.Click("BingoCheats/Draw");
    m_game.Wait("BingoCheats/Toast", "Please enter only valid numbers, separated by a comma");
    m_game.Run(0.5);
    m_game.Screenshot("bingo");
    m_game.Click("BingoCheats/Bar");
    m_game.Type("50%");
    m_game.Click("BingoCheats/SetBar");
    m_game.WaitGone("BingoCheats");
    m_game.Run(2);
    EXPECT_GT(Account().records["bingo"]["points"].Int(), 0);
    OpenMenu("Bingo");
    m_game.Wait("BingoCheats");
}

TEST_F(TestersCheats, ChooseTheFacesOfCardsAndForgetTheirGames)
{
    // Thirty games give ResetGin something to remove.
    Start({.games = 30});
    const auto face = [] {
        return rummy::TableGraphicsLoader::Instance()->CardModelToSprite(rummy::Card("KS"));
    };
    const auto before = face();
    OpenMenu("Features");
    m_game.Click("RummyQA/AlternativeFaces");
    m_game.Run(0.5);
    m_game.Screenshot("general");
    EXPECT_NE(face(), before);
    m_game.Click("Cheats/CloseButton");
    OpenMenu("Features");
    // The panel was closed and built again, so the toggle shows that the choice was kept outside
    // of it.
    EXPECT_TRUE(m_game.Find("RummyQA/AlternativeFaces")->Get<engine::ui::Toggle>()->IsOn());
    m_game.Click("RummyQA/ResetGin");
    // The client's model is waited for first, and the server's account is compared after it.
    m_game.WaitUntil([] { return rummy::RummyModelManager::Instance()->user->IsNeverPlayedInThisApp(); },
                     "the changed account");
    EXPECT_EQ(Account().ginGames, 0);
    EXPECT_FALSE(m_game.IsVisible("RummyQA"));
}

TEST_F(TestersCheats, ReadTheLogAtTheTable)
{
    Start();
    m_player.Join(110);
    m_player.WaitForTurn();
    m_game.Click("Header/Log/Show");
    m_game.Run(1);
    common::LogWarning("a line for the tester " + std::string(500, 'x'));
    m_game.Run(1);
    // The line has 500 letters, but the search is for its beginning, so a console that shortens
    // long lines passes too.
    EXPECT_NE(m_game.Text("Log/Console").find("Warning - General - a line for the tester xxx"),
              std::string::npos)
        << m_game.Text("Log/Console");
    m_game.Click("Header/Log/Show");
    m_game.WaitGone("Log/Console");
}

TEST_F(TestersCheats, AreNobodyElse)
{
    // The tools are on but isTester is not, so what is checked is the account and not the build.
    StartInLobby({.level = 18, .testTools = true, .features = {"monopoly"}});
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("TestersMenu"));
    m_game.Click("Footer/Monopoly");
    m_game.Wait("MonopolyLounge/CloseButton");
    // Absence proves something only once the lounge is there, which is why its close button is
    // awaited first.
    EXPECT_EQ(m_game.Count("MonopolyLounge/Cheats/Button"), 0);
    m_server.RunFeatures({"all"});
    m_server.Access([](server::World& world) {
        server::Player& player = *world.players.Find(app::Driver::playerId);
        int cheats = 0;
        // Hiding the buttons is not enough, so the server's paths are called directly as this
        // player. Searching for "heat" finds both "cheat" and "Cheat" in a path.
        for (const std::string& path : world.api.Paths())
            if (path.find("heat") != path.npos || path.starts_with("/services/admin") ||
                path.starts_with("/services/agentsmith")) {
                ++cheats;
                EXPECT_EQ(world.api.Run(path, player, server::Json::Object())["sts"].Text(), "F") << path;
            }
        // If the paths were renamed, the loop would find none and pass without a check. This
        // number prevents that.
        EXPECT_GT(cheats, 40);
    });
}
