// A newcomer's first games. The player here knows no rules, and only does what the finger shows.
#include "support/GinPlayer.h"
#include "support/MadeUpFeature.h"
#include "support/Rummy51Player.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/services/StateController.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Button.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/table/TableViews.h"
#include "rummy/tutorial/FtueManager.h"
#include "rummy/tutorial/GinFTUERulesController.h"
#include "rummy/tutorial/TutorialController.h"
#include "rummy/tutorial/TutorialHint.h"
#include "rummy/tutorial/TutorialOverlay.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

namespace {

using engine::Screen;

class Tutorial : public Gin {
protected:
    using Gin::Gin;

    void StartAsNewPlayer(std::map<std::string, int> experiments = {})
    {
        game.Start({.isNew = true, .experiments = std::move(experiments)});
        game.Click("SignIn/Guest");
    }

    // Joins without preparing a match, so that the server deals by the player's count of games.
    static void Join(const char* table)
    {
        LobbyController::Instance()->ConnectToTable(
            RummyModelManager::Instance()->GetSingleRummyMatch(table));
    }

    void JoinTheFirstGameOfRummy51()
    {
        game.Start();
        server.Change(app::Driver::PlayerId, [](server::Player& account) { account.contractGames = 0; });
        WaitForLobby();
        Join("4");
    }

    Ref<TutorialHint> WaitForHint(const std::string& name)
    {
        const auto hint = game.Wait("Steps/" + name)->Get<TutorialHint>();
        game.Run(1.2);
        return hint;
    }

    void Imitate(const TutorialHint& hint)
    {
        const Vector2 from = Screen::FromWorld(hint.From());
        const Vector2 to = Screen::FromWorld(hint.To());
        from == to ? player.Tap(from) : player.Drag(from, to);
    }

    void Follow(const std::vector<std::string>& hints, const std::string& screenshots = {})
    {
        for (const std::string& name : hints) {
            const auto hint = WaitForHint(name);
            if (!screenshots.empty())
                game.Screenshot(screenshots + "-" + name);
            EXPECT_EQ(game.IsVisible("TutorialOverlay/Skip"), name != "Gin" && name != "Knock") << name;
            Imitate(*hint);
            game.WaitGone("Steps/" + name, 2);
        }
    }

    // Taps and drags everything on the table but the step's own target.
    void ExpectOtherInputToDoNothing(const TutorialHint& hint)
    {
        const CardsList hand = player.Hand();
        const CardsList pile = player.Pile();
        const Vector2 target = Screen::FromWorld(hint.From());
        std::vector points{player.StockPoint(), player.PilePoint(), game.MiddleOf("SortButton"),
                           game.MiddleOf("OpenMenu"), (player.StockPoint() + player.PilePoint()) * 0.5F};
        for (const Card card : hand)
            points.push_back(player.PointOn(card.ToString()));
        for (const Vector2 point : points) {
            const bool isCard = point.y < player.PilePoint().y / 2 && point.x < game.MiddleOf("SortButton").x;
            if (std::hypot(point.x - target.x, point.y - target.y) < (isCard ? 40 : 100))
                continue;
            player.Tap(point);
            player.Tap(point);
            player.Drag(point, isCard ? player.PilePoint() : player.PointOn(hand.front().ToString()));
        }
        game.Run(1);
        EXPECT_EQ(player.Hand(), hand);
        EXPECT_EQ(player.Pile(), pile);
        EXPECT_TRUE(hint.Object()->IsShown());
        EXPECT_FALSE(game.IsVisible("Drawer/Version"));
    }

    void ExpectAPlayableTable()
    {
        player.WaitForTurn();
        EXPECT_FALSE(game.IsVisible("TutorialOverlay"));
        EXPECT_FALSE(GameController::Instance()->IsInTutorial());
        for (const auto& card : TableViews::Hand()->Cards())
            EXPECT_EQ(card->GetImage()->GetColour(), Colour()) << "no card stays shaded";
        player.PlayMove();
        player.PlayMove();
    }

    // A returning player who has seen none of the tips on the rules.
    void StartAfterGames(int games, int group = 12)
    {
        StartInLobby({.games = games, .experiments = {{"33", group}}});
        for (const char* flag : {"FTUE2ndRound", "FTUEBestSort", "FTUEMaxRounds"})
            ServerPlayerStateController::Instance()->Set(flag, 0);
    }

    const std::vector<std::string> firstGame{"TakeFive",   "Sort", "DiscardKing", "TakeEight",
                                             "DiscardTen", "Draw", "Gin"};
};

// --- the scripts

TEST_F(Tutorial, ANewPlayerWinsTheFirstMatchAndIsTaughtToPass)
{
    StartAsNewPlayer();
    game.Wait("FirstGameTutorial");
    Follow(firstGame, "first");
    game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(player.Match().winner, player.OwnSeat());
    game.Wait("Results");
    game.Click("Results/SkipButton");
    game.Click("Controls/NewMatch");

    const auto hint = game.Wait("PassNewTutorial/Hint", 60)->Get<TutorialHint>();
    game.Run(1);
    game.Screenshot("pass");
    player.Tap(player.StockPoint());
    player.Tap(game.MiddleOf("OpenMenu"));
    game.Run(0.5);
    EXPECT_FALSE(game.IsVisible("Drawer/Version"));
    Imitate(*hint);
    game.WaitGone("PassTutorialOverlay", 1);
    EXPECT_EQ(player.Hand().size(), 10);
    ExpectAPlayableTable();
}

TEST_F(Tutorial, TheOlderGroupGetsTheFirstScriptAndOtherInputDoesNothing)
{
    StartAsNewPlayer({{"33", 11}});
    game.Wait("ClassicTutorial");
    for (const std::string& name : firstGame) {
        SCOPED_TRACE(name);
        const auto hint = WaitForHint(name);
        ExpectOtherInputToDoNothing(*hint);
        Imitate(*hint);
        game.WaitGone("Steps/" + name, 2);
    }
    game.Wait("Results");
    EXPECT_EQ(Account().ginGames, 1);
}

TEST_F(Tutorial, OtherAllowedGesturesLeadToTheSameWin)
{
    StartAsNewPlayer();
    WaitForHint("TakeFive");
    game.Run(100); // a slow reader has not lost on time
    player.Drag(player.PilePoint(), player.PointOn("8D"));
    Follow({"Sort"});
    WaitForHint("DiscardKing");
    player.Tap(player.PointOn("KS"));
    player.Tap(player.PointOn("KS"));

    WaitForHint("TakeEight");
    player.Tap(player.PilePoint());
    game.Run(1);
    EXPECT_EQ(player.Hand().size(), 10) << "this step teaches the drag";
    player.Drag(player.PilePoint(), player.PointOn("0C"));
    Follow({"Sort", "DiscardTen", "Draw", "Gin"});
    game.Wait("OverlayEndRound/Winner", "You win the round");
}

TEST_F(Tutorial, ACardDroppedAnywhereInItsMeldNeedsNoSorting)
{
    StartAsNewPlayer();
    Follow({"TakeFive", "Sort", "DiscardKing"});
    WaitForHint("TakeEight");
    player.Drag(player.PilePoint(), player.PointOn("8C")); // the finger points further to the right
    Follow({"DiscardTen"});
}

TEST_F(Tutorial, TheOpenCardOfTheSecondGameCanBeDraggedIntoTheHand)
{
    StartInLobby({.games = 1, .experiments = {{"33", 11}}});
    Join("7");
    game.Wait("PassTutorial/Hint");
    game.Minimise();
    game.Run(2);
    game.Restore();
    game.Wait("PassTutorial/Hint");
    player.TakeFromPile(By::Drag);
    game.WaitGone("PassTutorialOverlay", 1);
    ExpectAPlayableTable();
}

class TutorialAt4By3 : public Tutorial {
protected:
    TutorialAt4By3() : Tutorial({.width = 1200, .height = 900}) {}
};

TEST_F(TutorialAt4By3, TheThirdGameTeachesKnocking)
{
    StartInLobby({.games = 2});
    Join("7");
    Follow({"Draw", "DiscardTen", "DrawAgain", "Knock"}, "third");
    game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(game.Text("OverlayEndRound/Player/Points"), "6");
    player.WaitForNextRound();
    ExpectAPlayableTable();
}

TEST_F(Tutorial, TheFirstGameOfRummy51EndsWithAHandThatCanOpen)
{
    Rummy51Player rummy51(game);
    JoinTheFirstGameOfRummy51();
    Follow({"TakeQueen", "Sort", "DiscardKing", "Draw"}, "rummy51");
    game.Wait("OpeningTip");
    game.Run(1);
    game.Screenshot("rummy51-tip");
    rummy51.Sort();
    rummy51.Lay("0SJSQS");
    game.Run(20);
    EXPECT_TRUE(game.IsVisible("OpeningTip/Bubble")) << "it stays for the whole turn";
    rummy51.Lay("7H7D7C");
    game.Run(1);
    game.Screenshot("rummy51-opened");
    rummy51.Discard("9D");
    game.WaitGone("OpeningTip", 1);
}

TEST_F(Tutorial, TheQueenOfRummy51CanBeDraggedIntoTheHand)
{
    JoinTheFirstGameOfRummy51();
    WaitForHint("TakeQueen");
    game.Press(player.PilePoint());
    game.MoveTo(player.PointOn("JS"));
    game.Run(1);
    game.Release();
    Follow({"Sort", "DiscardKing", "Draw"});
    game.Wait("OpeningTip");
}

// No match starts the later scripts of Rummy 51, and they have no views. Here they run under a borrowed
// overlay, in the player's second turn, when both sides have opened.
class TutorialOfRummy51 : public Rummy51 {
protected:
    void OpenAndKeep(const std::string& sevenCards)
    {
        StartInLobby();
        player.Join(4, {.firstMover = server::North,
                        .deals = {{.west = "5H6H7HJDQDKD*J7C$J9C2C4S6S",
                                   .north = "KCKHKSQCQHQS" + sevenCards,
                                   .upCard = "3C",
                                   .stock = "9H5C0H9S8S"}},
                        .botMoves = {"{{1}}", "{{4,5H6H7H}}", "{{4,JDQDKD*J}}", "{{4,7C$J9C}}", "{{3,5C}}",
                                     "{{8}}"}});
        player.Draw();
        player.Lay("KCKHKS");
        player.Lay("QCQHQS");
        player.Discard("9H");
        player.WaitForTurn();
    }

    void StartScript(FTUEType type)
    {
        player.WaitForTurn();
        const auto overlay =
            RummyOverlaysManager::Instance()->ShowFTUEOverlay(FTUEType::Classic, GameType::Gin);
        m_script = TutorialController::Start(Rummy51Tutorial::GetContractTutorialSteps(type),
                                             overlay.As<TutorialOverlay>(), true);
        m_script->ExecuteNextStep();
    }

    void WaitForStep(TableStates kind)
    {
        game.WaitUntil([&] { return m_script && m_script->currentStep && m_script->currentStep->Is(kind); },
                       Format("the step {0}", kind));
        game.Run(1);
    }

    void Put(const char* card, TableStates kind, const std::string& meld, Slot slot)
    {
        WaitForStep(TableStates::Select);
        player.Tap(player.PointOn(card));
        WaitForStep(kind);
        player.Tap(Screen::FromWorld(player.MeldView(meld)->Slots()[size_t(slot)]->Object()->Position()));
    }

    void LaySelection()
    {
        WaitForStep(TableStates::AddMeld);
        player.Tap(player.MeldAreaPoint());
    }

    void DiscardAndDraw()
    {
        WaitForStep(TableStates::Discard);
        player.Discard("7C");
        WaitForStep(TableStates::DrawOrPickup);
        player.Draw();
    }

    void ExpectTheEnd(const std::string& melds)
    {
        game.WaitGone("TutorialOverlay", 10);
        EXPECT_EQ(player.WaitForTurn(), Turn::Discard);
        EXPECT_EQ(player.Melds(), melds);
    }

private:
    Ref<TutorialController> m_script;
};

TEST_F(TutorialOfRummy51, TheSecondScriptLaysAMeld)
{
    OpenAndKeep("2H3H4H7CJS2S5D");
    StartScript(FTUEType::SecondGameTapTap);
    WaitForStep(TableStates::Draw);
    player.Draw();
    WaitForStep(TableStates::Sort);
    player.Tap(game.MiddleOf("SortButton"));
    WaitForStep(TableStates::Select);
    player.Tap(player.PointOn("JS"));
    player.Select("2H3H4H");
    LaySelection();
    WaitForStep(TableStates::Discard);
    player.Discard("7C");
    WaitForStep(TableStates::PickUp);
    player.TakeFromPile(By::Drag);
    WaitForStep(TableStates::Sort);
    player.Tap(game.MiddleOf("SortButton"));
    ExpectTheEnd("KCKHKS QCQHQS 2H3H4H | 5H6H7H JDQDKD*J 7C$J9C");
}

TEST_F(TutorialOfRummy51, TheThirdScriptAddsACardAndSelectsAMeldByHolding)
{
    OpenAndKeep("6D7D8D9D0D4H7C");
    player.Draw();
    player.Sort();
    StartScript(FTUEType::AddCard);
    DiscardAndDraw();
    Put("4H", TableStates::AddCard, "W3", Slot::LEFT);
    WaitForStep(TableStates::Select);
    game.Press(player.PointOn("8D"));
    game.Run(0.5);
    game.Release();
    LaySelection();
    ExpectTheEnd("KCKHKS QCQHQS 6D7D8D9D0D | 4H5H6H7H JDQDKD*J 7C$J9C");
}

TEST_F(TutorialOfRummy51, TheFifthScriptTakesTwoJokers)
{
    OpenAndKeep("AD8C7CJS2S5D3H");
    player.Draw();
    StartScript(FTUEType::SwitchCard);
    DiscardAndDraw();
    Put("AD", TableStates::Switch, "W4", Slot::TAKE_JOKER);
    Put("8C", TableStates::Switch, "W5", Slot::TAKE_JOKER);
    ExpectTheEnd("KCKHKS QCQHQS | 5H6H7H JDQDKDAD 7C8C9C");
}

// --- leaving a script

class TutorialSkips : public Tutorial, public testing::WithParamInterface<int> {};

TEST_P(TutorialSkips, LeaveAPlayableTable)
{
    StartAsNewPlayer();
    Follow({firstGame.begin(), firstGame.begin() + GetParam()});
    WaitForHint(firstGame[size_t(GetParam())]);
    game.Click("TutorialOverlay/Skip");
    game.Wait("Header/HowToPlay");
    EXPECT_TRUE(TableViews::Hand()->allowMeldDetection);
    ExpectAPlayableTable();
}

INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialSkips, testing::Range(0, 6));

TEST_F(Tutorial, ALostConnectionLeavesAPlayableTable)
{
    StartAsNewPlayer();
    Follow({"TakeFive"});
    WaitForHint("Sort");
    game.IgnoreErrors("Cannot send to socket"); // an echo may be due just then
    server.DropConnections();
    game.WaitGone("TutorialOverlay");
    ExpectAPlayableTable();
}

TEST_F(Tutorial, ARestartLeavesAPlayableTable)
{
    StartAsNewPlayer();
    Follow({"TakeFive", "Sort"});
    game.Restart(Exit::Kill);
    ExpectAPlayableTable();
}

TEST_F(Tutorial, AScriptEndsWhenTheServerHasDealtOtherCards)
{
    StartInLobby({.games = 2});
    player.Join(7, {.firstMover = server::West,
                    .deals = {{.north = "2S3S4S5H6H7H9DJDKSKH", .upCard = "AC", .stock = "QC"}},
                    .botMoves = {"{{2}}", "{{3,AC}}"}});
    Follow({"Draw"});
    ExpectAPlayableTable();
}

TEST_F(Tutorial, UnmutingRestoresTheVolumes)
{
    StartAsNewPlayer();
    WaitForHint("TakeFive");
    const auto state = StateController::Instance();
    const auto volumes = [&] { return std::pair(state->GetSFXSetting(), state->GetMusicSetting()); };
    state->SaveMusic(0.25F);
    game.Click("TutorialOverlay/Mute");
    EXPECT_EQ(volumes(), std::pair(0.F, 0.F));
    game.Click("TutorialOverlay/Mute");
    EXPECT_EQ(volumes(), std::pair(0.6F, 0.25F));
}

// --- the tips on the rules

// The player draws the 4 of spades, which lands far from its run, and can knock after sorting.
const server::FixedCards quickRound{
    .west = "KHKDQCJD9H9S3H3C4H2H", .north = "2S3S5H6H7H8D8C8SADKS", .upCard = "KC", .stock = "4S"};
const server::MatchSetup twoQuickRounds{
    .firstMover = server::North, .deals = {quickRound}, .botMoves = {"{{0}}"}};

TEST_F(Tutorial, TheTipsOnSortingAndOnTheTargetComeOnce)
{
    StartAfterGames(5);
    player.Join(130, twoQuickRounds);
    player.Pass();
    player.Draw();
    game.Wait("BestSortTip");
    game.Run(1);
    game.Screenshot("best-sort");
    game.Click("BestSortTip/Bubble");
    game.WaitGone("BestSortTip", 1);
    player.PlayRound();
    game.Wait("SecondRoundTip", 60);
    game.Run(1);
    game.Screenshot("second-round");
    game.WaitGone("SecondRoundTip", 10);

    game.Restart();
    player.WaitForTurn();
    for (const char* flag : {"FTUE2ndRound", "FTUEBestSort"})
        EXPECT_EQ(ServerPlayerStateController::Instance()->GetInt(flag, 0), 1) << flag;
    GinFTUERulesController::Instance()->SecondRound();
    game.Run(0.5);
    EXPECT_FALSE(game.IsVisible("SecondRoundTip"));
}

struct TipCase {
    int gamesBefore;
    int group;
    bool isShown;
};
class TutorialTips : public Tutorial, public testing::WithParamInterface<TipCase> {};

TEST_P(TutorialTips, ComeInGames6To20OfTheNewerGroup)
{
    StartAfterGames(GetParam().gamesBefore, GetParam().group);
    player.Join(110, twoQuickRounds);
    player.Pass();
    player.Draw();
    game.Run(1);
    EXPECT_EQ(game.IsVisible("BestSortTip"), GetParam().isShown);
    player.PlayRound();
    game.Wait("OverlayEndRound");
    game.Run(1);
    EXPECT_EQ(game.IsVisible("MaxRoundsTip"), GetParam().isShown);
    if (GetParam().isShown)
        game.Screenshot("last-round");
}

INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialTips,
                         testing::Values(TipCase{4, 12, false}, TipCase{19, 12, true}, TipCase{20, 12, false},
                                         TipCase{10, 11, false}));

// --- the lobby

TEST_F(Tutorial, IntroductionsComeOneAtATimeAndOnceWhileTheirFeatureRuns)
{
    StartInLobby({.settings = {{"isPickerFTUEDisabled", true}, {"maxLevelForLobbyFTUE", 10}},
                  .seesIntroductions = true});
    std::map<std::string, std::unique_ptr<MadeUpFeature>> features;
    for (const char* name : {"Race", "Picker", "Bingo", "Monopoly", "Topical"})
        features[name] = std::make_unique<MadeUpFeature>(name, 1, 1);
    features["Topical"]->isActive = false;
    FtueManager::ResetAllFtue();
    const auto shown = [&] {
        std::string names;
        for (const auto& [name, feature] : features)
            if (ServerPlayerStateController::Instance()->GetInt(name + "_FTUE_Shown", 0))
                names += name + " ";
        return names;
    };
    const auto button = SceneObject::Make("Feature")->Add<ui::Button>();
    const auto introduce = [&](const MetaType& type) {
        FtueManager::Instance()->AddFtueToQueue(type, button);
    };
    PopupManager::Instance()->ShowMessagePopup("In the way", PopupManager::AddMode::ShowAndRemove);
    for (const char* name : {"Race", "Quest", "Picker", "Topical", "Race", "Bingo"})
        introduce(name);
    game.Run(2);
    EXPECT_EQ(shown(), "");

    PopupManager::Instance()->RemoveAllPopups();
    game.Run(3);
    game.Screenshot("introduction");
    EXPECT_EQ(shown(), "Race ");
    game.Click("BingoLobbyFTUE/Bubble");
    game.Run(2);
    EXPECT_EQ(shown(), "Bingo Race ");

    game.Click("BingoLobbyFTUE/Bubble");
    introduce("Race");
    game.Run(3);
    RummyModelManager::Instance()->GetUser()->SetLevel(11, 0, 100, false);
    introduce("Monopoly");
    game.Run(2);
    EXPECT_EQ(shown(), "Bingo Race ");
}

}

}
