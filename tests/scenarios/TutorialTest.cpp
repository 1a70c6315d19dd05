// A newcomer's first games. The player here knows no rules, and only does what the finger shows.
#include "support/GinPlayer.h"
#include "support/MadeUpFeature.h"
#include "support/Rummy51Player.h"
#include "support/WirePlayer.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Button.h"
#include "rummy/lobby/FtueManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/tutorial/GinFTUERulesController.h"
#include "rummy/tutorial/TutorialController.h"
#include "rummy/tutorial/TutorialHint.h"
#include "rummy/tutorial/TutorialOverlay.h"
#include "rummy/tutorial/TutorialOverlays.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

namespace {

using engine::Screen;

using Hints = std::vector<std::string>;

// The player draws the 4 of spades, and can knock once the hand is sorted.
const server::FixedCards quickRound{
    .west = "KHKDQCJD9H9S3H3C4H2H", .north = "2S3S5H6H7H8D8C8SADKS", .upCard = "KC", .stock = "4S"};
// With the four of spades, North holds 2S3S4S, 5H6H7H and 8D8C8S. Discarding the king then leaves
// only the ace of diamonds outside a meld, which is low enough to knock.
const server::MatchSetup twoQuickRounds{
    .firstMover = server::North, .deals = {quickRound}, .botMoves = {"{{0}}"}};

// Follow is the core of this fixture: it waits for a named hint, reads both ends of the gesture
// from it and performs that gesture. The tests therefore list step names and need no card
// positions, so the same list also works with another deal or window size.
class Tutorial : public Gin {
protected:
    using Gin::Gin;

    // Signing in as a guest leads a new player straight into the first match. Anything that match
    // depends on, such as a prepared deal, has to be set up before this call.
    void StartAsNewPlayer(std::map<std::string, int> experiments = {})
    {
        m_game.Start({.isNew = true, .experiments = std::move(experiments)});
        m_game.Click("SignIn/Guest");
    }

    // Joins without preparing a match, so that the server deals by the player's count of games.
    static void Join(const char* table)
    {
        TableJoiner::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch(table));
    }

    void JoinTheFirstGameOfRummy51()
    {
        m_game.Start();
        // The count is cleared before the table is joined, because the server deals the cards of
        // the lesson by it.
        m_server.Change(app::Driver::playerId, [](server::Player& account) { account.contractGames = 0; });
        WaitForLobby();
        Join("4");
    }

    // Waits 1.2 seconds more once the hint is there, so callers read its two ends and act on it
    // only after that pause.
    Ref<TutorialHint> WaitForHint(const std::string& name)
    {
        const auto hint = m_game.Wait("Steps/" + name)->Get<TutorialHint>();
        m_game.Run(1.2);
        return hint;
    }

    // A hint whose two ends fall on the same screen point asks for a tap, any other for a drag
    // from the first point to the second. The ends are world positions and must be converted
    // before the input functions can use them.
    void Imitate(const TutorialHint& hint)
    {
        const Vector2 from = Screen::FromWorld(hint.From());
        const Vector2 to = Screen::FromWorld(hint.To());
        from == to ? m_player.Tap(from) : m_player.Drag(from, to);
    }

    // Performs the steps in the given order. Each must disappear within two seconds of its
    // gesture, so a gesture that the script does not accept fails here and not at a later step. A
    // screenshot prefix such as "first" gives pictures like "first-TakeFive".
    void Follow(const std::vector<std::string>& hints, const std::string& screenshots = {})
    {
        for (const std::string& name : hints) {
            const auto hint = WaitForHint(name);
            if (!screenshots.empty())
                m_game.Screenshot(screenshots + "-" + name);
            // Skip is offered at each step except Gin and Knock, the two that end the round.
            EXPECT_EQ(m_game.IsVisible("TutorialOverlay/Skip"), name != "Gin" && name != "Knock") << name;
            Imitate(*hint);
            m_game.WaitGone("Steps/" + name, 2);
        }
    }

    // Taps and drags everything on the table but the step's own target.
    void ExpectOtherInputToDoNothing(const TutorialHint& hint)
    {
        const CardsList hand = m_player.Hand();
        const CardsList pile = m_player.Pile();
        // Only the start of the hint's gesture is spared. Its end, for instance the pile in a
        // discard, is still tapped and dragged from.
        const Vector2 target = Screen::FromWorld(hint.From());
        std::vector points{m_player.StockPoint(), m_player.PilePoint(), m_game.MiddleOf("SortButton"),
                           m_game.MiddleOf("OpenMenu"),
                           (m_player.StockPoint() + m_player.PilePoint()) * 0.5F};
        for (const Card card : hand)
            points.push_back(m_player.PointOn(card.ToString()));
        for (const Vector2 point : points) {
            // Points lower than half the height of the pile and left of the sort button count as
            // cards in the hand. They are spared only within 40 pixels of the target, against 100
            // elsewhere, because neighbouring cards lie close together and a wide circle would
            // leave many of them untested.
            const bool isCard =
                point.y < m_player.PilePoint().y / 2 && point.x < m_game.MiddleOf("SortButton").x;
            if (std::hypot(point.x - target.x, point.y - target.y) < (isCard ? 40 : 100))
                continue;
            // Two taps in a row can discard a card, so a single tap would try too little. The drag
            // then covers the other ways to move: a card goes to the pile, and any other point is
            // dragged onto the first card of the hand.
            m_player.Tap(point);
            m_player.Tap(point);
            m_player.Drag(point, isCard ? m_player.PilePoint() : m_player.PointOn(hand.front().ToString()));
        }
        // Leaves a wrongly accepted gesture time to show its effect. The version text in the
        // drawer would be visible if the tap on OpenMenu had got through.
        m_game.Run(1);
        EXPECT_EQ(m_player.Hand(), hand);
        EXPECT_EQ(m_player.Pile(), pile);
        EXPECT_TRUE(hint.Object()->IsShown());
        EXPECT_FALSE(m_game.IsVisible("Drawer/Version"));
    }

    // The common ending of tests that leave a lesson: the overlay is gone, the controller has left
    // its tutorial state, and the table takes real moves. It waits for the player's turn first, so
    // it can be called while the opponent is still moving.
    void ExpectAPlayableTable()
    {
        m_player.WaitForTurn();
        EXPECT_FALSE(m_game.IsVisible("TutorialOverlay"));
        EXPECT_FALSE(GameController::Instance()->IsInTutorial());
        for (const auto& card : TableViews::Hand()->Cards())
            EXPECT_EQ(card->GetImage()->GetColour(), Colour()) << "no card stays shaded";
        // Two moves and not one, so the game also has to get through the opponent's turn in
        // between.
        m_player.PlayMove();
        m_player.PlayMove();
    }

    // A returning player who has seen none of the tips on the rules.
    void StartAfterGames(int games, int group = 12)
    {
        StartInLobby({.games = games, .experiments = {{"33", group}}});
        // These flags are 1 once their tip has been seen, and a tip does not come again after
        // that. They are cleared after the lobby is reached and before any table is joined.
        for (const char* flag : {"FTUE2ndRound", "FTUEBestSort", "FTUEMaxRounds"})
            ServerPlayerStateController::Instance()->Set(flag, 0);
    }
    // Such a player then has a new card that is in no meld yet.
    void DrawAfterGames(int games, int table, int group = 12)
    {
        StartAfterGames(games, group);
        m_player.Join(table, twoQuickRounds);
        // In gin the first turn offers only the open card, here the king of clubs. It has to be
        // declined before the stock, with the four of spades on top, can be drawn from.
        m_player.Pass();
        m_player.Draw();
    }

    // The order counts. TutorialSkips plays the first few names and indexes the next one, and Gin
    // has to stay last because it ends the round.
    const std::vector<std::string> m_firstGame{"TakeFive",   "Sort", "DiscardKing", "TakeEight",
                                               "DiscardTen", "Draw", "Gin"};
};

// --- the scripts

TEST_F(Tutorial, ANewPlayerWinsTheFirstMatchAndIsTaughtToKnock)
{
    StartAsNewPlayer();
    m_game.Wait("FirstGameTutorial");
    Follow(m_firstGame, "first");
    m_game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(m_player.Match().winner, m_player.OwnSeat());
    m_game.Wait("Results");
    m_game.Click("Results/SkipButton");
    m_game.Click("Controls/NewMatch");
    // A second match straight from the results brings the lesson on knocking, and its first step
    // is enough to show that the script runs.
    m_game.Wait("KnockingTutorial", 60);
    Follow({"Draw"});
}

// Its steps name the king of spades and the ten of clubs only.
TEST_F(Tutorial, TheFirstMatchTeachesAlsoWithOtherCardsThatFit)
{
    // Traced through the steps: the 5D completes 3D4D5D and the KS goes, the opponent throws the
    // 8D, which joins 8S8H8C, and the 0C goes. The 6C drawn at last completes 6H6S6C, so only the
    // 2C is left to discard for gin.
    m_server.PrepareMatch({.seat = server::North,
                           .firstMover = server::North,
                           .deals = {{"QDQS0H9H7CJC4H5CAHAD", "8S3D6HKS8H2C4D0C6S8C", "5D", "8DKH6C"}},
                           .botMoves = {"{{1}}", "{{3,8D}}", "{{1}}", "{{3,KH}}"}});
    StartAsNewPlayer();
    Follow(m_firstGame, "other");
    m_game.Wait("OverlayEndRound/Winner", "You win the round");
}

TEST_F(Tutorial, TheFirstVisitToTheLobbyAnnouncesWhatTheFirstMatchHasOpened)
{
    StartAsNewPlayer();
    m_game.Wait("FirstGameTutorial");
    // Done before the win, so that the match just begun is the one that lifts the account to the
    // next level.
    ApproachNextLevel();
    Follow(m_firstGame);
    m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results", 60);
    m_game.Click("Controls/Lobby");
    m_game.Wait("OverlayTableUnlocked");
}

TEST_F(Tutorial, TheThirdGameTeachesPassing)
{
    StartInLobby({.games = 2});
    Join("7");
    const auto hint = m_game.Wait("PassNewTutorial/Hint", 60)->Get<TutorialHint>();
    m_game.Run(1);
    m_game.Screenshot("pass");
    // During the lesson neither the stock nor the menu may react. Only the gesture of the hint
    // ends it.
    m_player.Tap(m_player.StockPoint());
    m_player.Tap(m_game.MiddleOf("OpenMenu"));
    m_game.Run(0.5);
    EXPECT_FALSE(m_game.IsVisible("Drawer/Version"));
    Imitate(*hint);
    m_game.WaitGone("PassTutorialOverlay", 1);
    // Ten cards show that the gesture passed. Taking the open card would have made eleven.
    EXPECT_EQ(m_player.Hand().size(), 10);
    ExpectAPlayableTable();
}

TEST_F(Tutorial, TheOlderGroupGetsTheFirstScriptAndOtherInputDoesNothing)
{
    // Group 11 of this experiment gets the view ClassicTutorial, where the default start shows
    // FirstGameTutorial. The step names are the same in both, so m_firstGame serves for each.
    StartAsNewPlayer({{"33", 11}});
    m_game.Wait("ClassicTutorial");
    for (const std::string& name : m_firstGame) {
        SCOPED_TRACE(name);
        const auto hint = WaitForHint(name);
        ExpectOtherInputToDoNothing(*hint);
        Imitate(*hint);
        m_game.WaitGone("Steps/" + name, 2);
    }
    m_game.Wait("Results");
    // The scripted match counts as a played game, which matters because later lessons are chosen
    // by that count.
    EXPECT_EQ(Account().ginGames, 1);
}

TEST_F(Tutorial, OtherAllowedGesturesLeadToTheSameWin)
{
    StartAsNewPlayer();
    WaitForHint("TakeFive");
    m_game.Run(100);                                 // a slow reader has not lost on time
    m_player.Drag(m_player.PilePoint(), {-20, 500}); // ends outside the window, so the card goes back
    WaitForHint("TakeFive");
    // The popup appears while the card is held over the hand. The release that follows must not
    // count as taking the card, so the same step has to be shown again.
    m_player.Press(m_player.PilePoint());
    m_game.MoveTo(m_player.PointOn("8D"));
    PopupManager::Instance()->ShowMessagePopup("The card goes back", PopupManager::AddMode::ShowAndRemove);
    m_game.Run(1);
    m_game.Release();
    m_game.Click("MessagePopup/OK");
    WaitForHint("TakeFive");
    m_player.Drag(m_player.PilePoint(), m_player.PointOn("8D"));
    Follow({"Sort"});
    WaitForHint("DiscardKing");
    // Two taps on the king discard it, in place of the gesture that the finger shows.
    m_player.Tap(m_player.PointOn("KS"));
    m_player.Tap(m_player.PointOn("KS"));

    WaitForHint("TakeEight");
    m_player.Tap(m_player.PilePoint());
    m_game.Run(1);
    EXPECT_EQ(m_player.Hand().size(), 10) << "this step teaches the drag";
    m_player.Drag(m_player.PilePoint(), m_player.PointOn("0C")); // the finger points further to the left
    // Sort comes a second time here, although m_firstGame has none after TakeEight: the eight was
    // dropped on the ten of clubs and not where the finger pointed.
    Follow({"Sort", "DiscardTen", "Draw", "Gin"});
    m_game.Wait("OverlayEndRound/Winner", "You win the round");
}

TEST_F(Tutorial, TheOpenCardOfTheThirdGameCanBeDraggedIntoTheHand)
{
    StartInLobby({.games = 2, .experiments = {{"33", 11}}});
    Join("7");
    m_game.Wait("PassTutorial/Hint");
    // The lesson has to survive a short stay in the background, so its hint is awaited again
    // before the card is taken.
    m_game.Sleep(2);
    m_game.Wait("PassTutorial/Hint");
    m_player.TakeFromPile(By::Drag);
    m_game.WaitGone("PassTutorialOverlay", 1);
    ExpectAPlayableTable();
}

TEST_F(Tutorial, TheLessonOnPassingEndsAlsoWhenItsDragIsCalledOff)
{
    StartInLobby({.games = 2});
    Join("7");
    m_game.Wait("PassNewTutorial/Hint", 60);
    m_game.Run(1);
    m_player.Drag(m_player.PilePoint(), {-20, 500}); // ends outside the window
    // The menu is blocked while the lesson lasts, so the click and the Back key that closes it
    // again go on to show that the lesson has ended.
    m_game.Click("OpenMenu");
    m_game.Key(Key::Back);
    ExpectAPlayableTable();
}

// Runs the lesson in a 4 by 3 window, where the table is laid out differently. Follow needs no
// change, as it reads its positions from the hints.
class TutorialAt4By3 : public Tutorial {
protected:
    TutorialAt4By3() : Tutorial({.width = 1200, .height = 900}) {}
};

TEST_F(TutorialAt4By3, TheSecondGameTeachesKnocking)
{
    StartInLobby({.games = 1});
    Join("7");
    Follow({"Draw", "DiscardTen", "DrawAgain", "Knock"}, "knocking");
    m_game.Wait("OverlayEndRound/Winner", "You win the round");
    EXPECT_EQ(m_game.Text("OverlayEndRound/Player/Points"), "6");
    // The knock ends the round but not the match, so the next round must start without a lesson
    // and be playable.
    m_player.WaitForNextRound();
    ExpectAPlayableTable();
}

TEST_F(Tutorial, TheFirstGameOfRummy51EndsWithAHandThatCanOpen)
{
    Rummy51Player rummy51(m_game);
    JoinTheFirstGameOfRummy51();
    Follow({"TakeQueen", "Sort", "DiscardKing", "Draw"}, "rummy51");
    m_game.WaitGone("TutorialOverlay", 2);
    rummy51.Sort();
    // The first meld counts 30 points and the three sevens 21, together exactly the 51 needed to
    // open. Neither would be enough alone.
    rummy51.Lay("0SJSQS");
    rummy51.Lay("7H7D7C");
    m_game.Run(1);
    m_game.Screenshot("rummy51-opened");
    rummy51.Discard("9D");
}

TEST_F(Tutorial, TheQueenOfRummy51CanBeDraggedIntoTheHand)
{
    JoinTheFirstGameOfRummy51();
    WaitForHint("TakeQueen");
    // Held for a second over the jack before the release, unlike the single gesture that Follow
    // would perform. The steps after it must be the same.
    m_game.Press(m_player.PilePoint());
    m_game.MoveTo(m_player.PointOn("JS"));
    m_game.Run(1);
    m_game.Release();
    Follow({"Sort", "DiscardKing", "Draw"});
    m_game.WaitGone("TutorialOverlay", 2);
}

// No match starts the later scripts of Rummy 51, and they have no views. Here they run under a borrowed
// overlay, in the player's second turn, when both sides have opened.
class TutorialOfRummy51 : public Rummy51 {
protected:
    // Expects exactly seven cards, which with the six kings and queens make the hand of 13. The
    // two sets count 60 points and open at once, and the drawn 9H is thrown, so just the seven
    // remain. West then lays 5H6H7H, JDQDKD*J and 7C$J9C, where the jokers stand for the AD and
    // the 8C.
    void OpenAndKeep(const std::string& sevenCards)
    {
        StartInLobby();
        m_player.Join(4, {.firstMover = server::North,
                          .deals = {{.west = "5H6H7HJDQDKD*J7C$J9C2C4S6S",
                                     .north = "KCKHKSQCQHQS" + sevenCards,
                                     .upCard = "3C",
                                     .stock = "9H5C0H9S8S"}},
                          .botMoves = {"{{1}}", "{{4,5H6H7H}}", "{{4,JDQDKD*J}}", "{{4,7C$J9C}}", "{{3,5C}}",
                                       "{{8}}"}});
        m_player.Draw();
        m_player.Lay("KCKHKS");
        m_player.Lay("QCQHQS");
        m_player.Discard("9H");
        m_player.WaitForTurn();
    }

    // Only the steps come from the given type, since the overlay is that of the classic gin
    // lesson. The controller is kept in a member so that WaitForStep can watch it.
    void StartScript(FTUEType type)
    {
        m_player.WaitForTurn();
        const auto overlay = ShowTutorialOverlay(FTUEType::Classic, GameType::Gin);
        m_script = TutorialController::Start(Rummy51Tutorial::GetContractTutorialSteps(type),
                                             overlay.As<TutorialOverlay>(), true);
        m_script->ExecuteNextStep();
    }

    // These steps have no hints to wait for by name, so the script's current step is polled
    // instead. The step is checked for null first, because there may be none at the moment of the
    // poll.
    void WaitForStep(TableStates kind)
    {
        m_game.WaitUntil([&] { return m_script && m_script->currentStep && m_script->currentStep->Is(kind); },
                         Format("the step {0}", kind));
        m_game.Run(1);
    }

    // Adds one card to a meld on the table in two steps, selecting it in the hand and then tapping
    // a slot. The melds named here are those of West: W3 is 5H6H7H, W4 is JDQDKD*J and W5 is
    // 7C$J9C.
    void Put(const char* card, TableStates kind, const std::string& meld, Slot slot)
    {
        WaitForStep(TableStates::Select);
        m_player.Tap(m_player.PointOn(card));
        WaitForStep(kind);
        m_player.Tap(Screen::FromWorld(m_player.MeldView(meld)->Slots()[size_t(slot)]->Object()->Position()));
    }

    void LaySelection()
    {
        WaitForStep(TableStates::AddMeld);
        m_player.Tap(m_player.MeldAreaPoint());
    }

    // Needs a player who has already drawn and holds the 7C, so the seven cards given to
    // OpenAndKeep must include it. The second half belongs to the player's next turn, after the
    // opponent has moved.
    void DiscardAndDraw()
    {
        WaitForStep(TableStates::Discard);
        m_player.Discard("7C");
        WaitForStep(TableStates::DrawOrPickup);
        m_player.Draw();
    }

    // The scripts stop after the draw and leave the discard to the player. The expected text lists
    // the player's own melds, then a bar, then those of the opponent.
    void ExpectTheEnd(const std::string& melds)
    {
        m_game.WaitGone("TutorialOverlay", 10);
        EXPECT_EQ(m_player.WaitForTurn(), Turn::Discard);
        EXPECT_EQ(m_player.Melds(), melds);
    }

private:
    Ref<TutorialController> m_script;
};

TEST_F(TutorialOfRummy51, TheSecondScriptLaysAMeld)
{
    OpenAndKeep("2H3H4H7CJS2S5D");
    StartScript(FTUEType::SecondGameTapTap);
    WaitForStep(TableStates::Draw);
    m_player.Draw();
    WaitForStep(TableStates::Sort);
    m_player.Tap(m_game.MiddleOf("SortButton"));
    WaitForStep(TableStates::Select);
    // The jack is a wrong choice on purpose: it belongs to no meld, and 2H3H4H must still be laid
    // without it.
    m_player.Tap(m_player.PointOn("JS"));
    m_player.Select("2H3H4H");
    LaySelection();
    WaitForStep(TableStates::Discard);
    m_player.Discard("7C");
    WaitForStep(TableStates::PickUp);
    m_player.TakeFromPile(By::Drag);
    WaitForStep(TableStates::Sort);
    m_player.Tap(m_game.MiddleOf("SortButton"));
    ExpectTheEnd("KCKHKS QCQHQS 2H3H4H | 5H6H7H JDQDKD*J 7C$J9C");
}

TEST_F(TutorialOfRummy51, TheThirdScriptAddsACardAndSelectsAMeldByHolding)
{
    OpenAndKeep("6D7D8D9D0D4H7C");
    m_player.Draw();
    m_player.Sort();
    StartScript(FTUEType::AddCard);
    DiscardAndDraw();
    Put("4H", TableStates::AddCard, "W3", Slot::LEFT);
    WaitForStep(TableStates::Select);
    // Holding the 8D for half a second selects its whole meld, so 6D7D8D9D0D can be laid without
    // tapping five cards.
    m_game.Press(m_player.PointOn("8D"));
    m_game.Run(0.5);
    m_game.Release();
    LaySelection();
    ExpectTheEnd("KCKHKS QCQHQS 6D7D8D9D0D | 4H5H6H7H JDQDKD*J 7C$J9C");
}

TEST_F(TutorialOfRummy51, TheFifthScriptTakesTwoJokers)
{
    OpenAndKeep("AD8C7CJS2S5D3H");
    m_player.Draw();
    StartScript(FTUEType::SwitchCard);
    DiscardAndDraw();
    // The AD replaces the joker behind the KD, and the 8C the one between 7C and 9C. Both runs
    // stay complete, as the melds at the end show, and the player has laid nothing new.
    Put("AD", TableStates::Switch, "W4", Slot::TakeJoker);
    Put("8C", TableStates::Switch, "W5", Slot::TakeJoker);
    ExpectTheEnd("KCKHKS QCQHQS | 5H6H7H JDQDKDAD 7C8C9C");
}

// --- leaving a script

class TutorialSkips : public Tutorial, public testing::WithParamInterface<int> {};

TEST_P(TutorialSkips, LeaveAPlayableTable)
{
    StartAsNewPlayer();
    // The parameter is the number of steps to complete before skipping. The step after them must
    // be on the screen when Skip is clicked.
    Follow({m_firstGame.begin(), m_firstGame.begin() + GetParam()});
    WaitForHint(m_firstGame[size_t(GetParam())]);
    m_game.Click("TutorialOverlay/Skip");
    m_game.Wait("Header/HowToPlay");
    EXPECT_TRUE(TableViews::Hand()->allowMeldDetection);
    ExpectAPlayableTable();
}

// The end of the range is exclusive, so the script is left at indexes 0 to 5, TakeFive to Draw.
// Index 6 is Gin, which has no Skip button.
INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialSkips, testing::Range(0, 6));

class TutorialOfOthers : public Tutorial, public testing::WithParamInterface<const char*> {};

TEST_P(TutorialOfOthers, TeachesPassingInTheSecondGame)
{
    StartInLobby({.games = 1});
    // A second game normally teaches knocking. With these prepared cards that script does not fit,
    // and the lesson on passing comes instead.
    m_player.Join(7, {.firstMover = server::North, .deals = {{.north = GetParam(), .upCard = "KD"}}});
    Imitate(*m_game.Wait("PassNewTutorial/Hint", 60)->Get<TutorialHint>());
    m_game.WaitGone("PassTutorialOverlay", 1);
    ExpectAPlayableTable();
}

// The second hand is that of the lesson on knocking, which begins with the opponent's move.
INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialOfOthers,
                         testing::Values("2S3S4S5H6H7H9DJDKSKH", "JHJP1L1W7OKP4L4Y4Y2B"));

TEST_F(Tutorial, PassingIsAlsoTaughtAgainstAPerson)
{
    StartInLobby({.games = 1});
    m_server.PrepareMatch({.seat = server::West, .firstMover = server::North, .waitsForPerson = true});
    server::WirePlayer other(m_server);
    // The other player joins first and takes West, which leaves North, whose pass is checked at
    // the end, to the player under test.
    other.Join(7);
    Join("7");
    Imitate(*m_game.Wait("PassNewTutorial/Hint", 60)->Get<TutorialHint>());
    m_game.WaitGone("PassTutorialOverlay", 1);
    EXPECT_TRUE(m_player.Match().round.hasPassed[server::North]);
}

TEST_F(Tutorial, AScriptWhoseCardsAreMissingIsNotShown)
{
    StartInLobby({.games = 2});
    ServerPlayerStateController::Instance()->Set("FTUE_ThirdGame_Shown", 0);
    m_player.Join(7, {.firstMover = server::West,
                      .deals = {{.north = "JHJD7SJC9D2C3D4S5S6S", .upCard = "AC", .stock = "8C"}},
                      .botMoves = {"{{2}}", "{{3,AC}}"}});
    ExpectAPlayableTable();
    // A script that did not fit must not be marked as shown, or the player would never get its
    // lesson.
    EXPECT_EQ(ServerPlayerStateController::Instance()->GetInt("FTUE_ThirdGame_Shown", 0), 0);
}

// One deal and whether it should open the lesson. The name becomes part of the test's name, and
// the defaults describe a game against the computer in which the player moves first and is not
// taught.
struct LessonCase {
    const char* name;
    std::string hand;
    std::string upCard;
    bool isAgainstPerson = false;
    bool isTaught = false;
    server::Seat firstMover = server::North;
};
class TutorialLesson : public Tutorial, public testing::WithParamInterface<LessonCase> {};

// The script takes the open card, and discards the king of hearts.
TEST_P(TutorialLesson, OpensOnlyIfItHelpsThePlayer)
{
    const LessonCase& lesson = GetParam();
    m_game.Start();
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.contractGames = 0; });
    WaitForLobby();
    m_server.PrepareMatch({.seat = lesson.isAgainstPerson ? server::West : server::North,
                           .firstMover = lesson.firstMover,
                           .deals = {{.north = lesson.hand, .upCard = lesson.upCard}},
                           .waitsForPerson = lesson.isAgainstPerson});
    // Declared outside the branch so that the other player stays connected until the checks are
    // done.
    std::optional<server::WirePlayer> other;
    if (lesson.isAgainstPerson)
        other.emplace(m_server).Join(4);
    Join("4");
    m_game.WaitUntil([] { return TableViews::Hand() && !GameController::Instance()->GameEnded(); },
                     "the table", 60);
    // When no lesson is due there is no event to wait for, so the table simply gets eight seconds
    // in which one could appear.
    m_game.Run(8);
    EXPECT_EQ(m_game.IsVisible("TutorialOverlay"), lesson.isTaught);
}

// In the fitting deal the QD extends 9D0DJD and the KH belongs to nothing. Each other case breaks
// one condition: a human opponent, a KH that forms a set with KS and KC, an 8S that completes no
// meld, or West moving first.
INSTANTIATE_TEST_SUITE_P(
    Tutorial, TutorialLesson,
    testing::Values(
        LessonCase{.name = "Fitting", .hand = "0DJD7H7CKH2C3C5D9D4H5SAD9C", .upCard = "QD", .isTaught = true},
        LessonCase{.name = "AgainstAPerson",
                   .hand = "0DJD7H7CKH2C3C5D9D4H5SAD9C",
                   .upCard = "QD",
                   .isAgainstPerson = true},
        LessonCase{.name = "KingInMeld", .hand = "0DJDKSKCKH2C3C5D9D4H5SAD9C", .upCard = "QD"},
        LessonCase{.name = "UselessOpenCard", .hand = "0DJD7H7CKH2C3C5D9D4H5SAD9C", .upCard = "8S"},
        LessonCase{.name = "OpponentOpens",
                   .hand = "0DJD7H7CKH2C3C5D9D4H5SAD9C",
                   .upCard = "QD",
                   .firstMover = server::West}),
    [](const auto& info) { return info.param.name; });

enum class Interruption { LostConnection, NewSignIn, Background, Restart };
// The names returned by engine::NameOf label the tests below, so a new enumerator belongs in this
// list too.
ENUM_NAMES(Interruption, LostConnection, NewSignIn, Background, Restart)

class TutorialAfter : public Tutorial, public testing::WithParamInterface<Interruption> {
protected:
    void Interrupt()
    {
        switch (GetParam()) {
        case Interruption::LostConnection:
            m_game.IgnoreErrors("Cannot send to socket"); // an echo may be due just then
            m_server.DropConnections();
            m_game.Run(1);
            break;
        case Interruption::NewSignIn: // as after a long outage
            Reconnection::Instance()->LeaveForNewLogin();
            m_game.WaitGone("TutorialOverlay");
            break;
        case Interruption::Background:
            m_game.Sleep(2);
            m_game.Run(2);
            // The interruption came before the player had sorted, so the hand must have been put
            // in order without the button.
            EXPECT_TRUE(HandArranger::Instance()->IsOptimalHand());
            break;
        case Interruption::Restart:
            m_game.Restart(Exit::Kill);
        }
    }
};

TEST_P(TutorialAfter, AnInterruptionTheTableIsPlayable)
{
    StartAsNewPlayer();
    Follow({"TakeFive"});
    // Each interruption falls within this step, when the open card has been taken and a discard is
    // still due.
    WaitForHint("Sort");
    Interrupt();
    ExpectAPlayableTable();
}

INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialAfter,
                         testing::Values(Interruption::LostConnection, Interruption::NewSignIn,
                                         Interruption::Background, Interruption::Restart),
                         [](const auto& info) { return engine::NameOf(info.param); });

// --- the first games, by the group of the experiment

class TutorialOfGroup : public Tutorial, public testing::WithParamInterface<int> {
protected:
    void WinAndPlayAgain()
    {
        m_player.WaitForTurn();
        GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 50);
        PlayAgain();
    }
    void PlayAgain()
    {
        // Remembered before the click, because the old table can still be there for a moment. Only
        // a different match id together with a hand proves that the next one is ready.
        const int match = m_player.Match().id;
        m_game.Click("Results/SkipButton", 60);
        m_game.Click("Controls/NewMatch");
        m_game.WaitUntil([&] { return m_player.Match().id != match && TableViews::Hand(); }, "the next table",
                         60);
    }
    void LearnToPass(const char* view)
    {
        const auto hint = m_game.Wait(std::string(view) + "/Hint", 60)->Get<TutorialHint>();
        m_game.Run(1);
        Imitate(*hint);
        WinAndPlayAgain();
    }
    // An untaught game is watched for ten seconds to show that no lesson comes. After a taught
    // one, half a second is enough for the overlay to be gone.
    void LearnToKnock(bool isTaught)
    {
        if (isTaught)
            Follow({"Draw", "DiscardTen", "DrawAgain", "Knock"});
        m_game.Run(isTaught ? 0.5 : 10);
        EXPECT_FALSE(m_game.IsVisible("TutorialOverlay"));
        // The knock has ended only the round, so the next one must begin before WinAndPlayAgain
        // can end the match.
        if (isTaught)
            m_player.WaitForNextRound();
        WinAndPlayAgain();
    }
};

// Our server teaches knocking first, because opponents knock from the second game on.
TEST_P(TutorialOfGroup, EachOfTheFirstFourGamesSuitsItsLesson)
{
    const bool isNew = GetParam() > 11;
    StartAsNewPlayer({{"33", GetParam()}});
    m_game.Wait("TableView");
    // Set before the first call of WinAndPlayAgain, which ends the match by a debug command from
    // this account.
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.isTester = true; });
    // The script wins the first game itself, so PlayAgain suffices there. Knocking follows in the
    // second game and passing in the third, while the fourth must open without any lesson.
    Follow(m_firstGame);
    PlayAgain();
    LearnToKnock(isNew);
    LearnToPass(isNew ? "PassNewTutorial" : "PassTutorial");
    ExpectAPlayableTable();
}

INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialOfGroup, testing::Values(11, 12, 13));

TEST_F(Tutorial, UnmutingRestoresTheVolumes)
{
    StartAsNewPlayer();
    WaitForHint("TakeFive");
    const auto state = StateController::Instance();
    const auto volumes = [&] { return std::pair(state->GetSFXSetting(), state->GetMusicSetting()); };
    // Gives the music a volume different from that of the effects, so that restoring one common
    // value for both would be noticed.
    state->SaveMusic(0.25F);
    m_game.Click("TutorialOverlay/Mute");
    EXPECT_EQ(volumes(), std::pair(0.F, 0.F));
    m_game.Click("TutorialOverlay/Mute");
    EXPECT_EQ(volumes(), std::pair(0.6F, 0.25F));

    // Left muted through the rest of the match. The volumes to restore must therefore outlast this
    // overlay, as the lesson on knocking has another.
    m_game.Click("TutorialOverlay/Mute");
    Follow(m_firstGame);
    m_game.Wait("Results", 60);
    m_game.Click("Results/SkipButton");
    m_game.Click("Controls/NewMatch");
    m_game.Wait("KnockingTutorial", 60);
    WaitForHint("Draw");
    m_game.Click("TutorialOverlay/Mute");
    EXPECT_EQ(volumes(), std::pair(0.6F, 0.25F)) << "in the next lesson";
}

// --- the tips on the rules

TEST_F(Tutorial, TheTipsOnSortingAndOnTheTargetComeOnce)
{
    // Five finished games make this the sixth, the first in which the tips are due.
    DrawAfterGames(5, 130);
    m_game.Wait("BestSortTip");
    m_game.Run(1);
    m_game.Screenshot("best-sort");
    m_game.Click("BestSortTip/Bubble");
    m_game.WaitGone("BestSortTip", 1);
    m_player.PlayRound();
    m_game.Wait("SecondRoundTip", 60);
    m_game.Run(1);
    m_game.Screenshot("second-round");
    m_game.WaitGone("SecondRoundTip", 10);

    m_game.Restart();
    m_player.WaitForTurn();
    for (const char* flag : {"FTUE2ndRound", "FTUEBestSort"})
        EXPECT_EQ(ServerPlayerStateController::Instance()->GetInt(flag, 0), 1) << flag;
    // Called directly, as if a second round had begun again. The stored flag has to keep the tip
    // away.
    GinFTUERulesController::Instance()->SecondRound();
    m_game.Run(0.5);
    EXPECT_FALSE(m_game.IsVisible("SecondRoundTip"));
}

TEST_F(Tutorial, TheTipOnSortingLeavesWhenTheHandIsSorted)
{
    DrawAfterGames(5, 130);
    m_game.Wait("BestSortTip");
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("BestSortTip"));
    // The tip must leave by itself once its advice is followed, without a click on its bubble.
    m_game.Click("SortButton");
    m_game.WaitGone("BestSortTip", 2);
}

// The field gamesBefore counts finished games, so the match under test is always one higher.
struct TipCase {
    int gamesBefore;
    int group;
    bool isShown;
};
class TutorialTips : public Tutorial, public testing::WithParamInterface<TipCase> {};

TEST_P(TutorialTips, ComeInGames6To20OfTheNewerGroup)
{
    DrawAfterGames(GetParam().gamesBefore, 110, GetParam().group);
    m_game.Run(1);
    EXPECT_EQ(m_game.IsVisible("BestSortTip"), GetParam().isShown);
    m_player.PlayRound();
    m_game.Wait("OverlayEndRound");
    m_game.Run(1);
    EXPECT_EQ(m_game.IsVisible("MaxRoundsTip"), GetParam().isShown);
    if (GetParam().isShown)
        m_game.Screenshot("last-round");
}

// The cases lie around the limits: 4 finished games mean game 5, too early, 19 mean game 20, the
// last with tips, and 20 mean game 21, too late. The fourth is well inside the range but in the
// older group.
INSTANTIATE_TEST_SUITE_P(Tutorial, TutorialTips,
                         testing::Values(TipCase{4, 12, false}, TipCase{19, 12, true}, TipCase{20, 12, false},
                                         TipCase{10, 11, false}));

// --- the lobby

TEST_F(Tutorial, IntroductionsComeOneAtATimeAndOnceWhileTheirFeatureRuns)
{
    // The first setting turns off the introduction of Picker alone. The second stops introductions
    // above level 10.
    StartInLobby({.settings = {{"isPickerFTUEDisabled", true}, {"maxLevelForLobbyFTUE", 10}},
                  .seesIntroductions = true});
    std::map<std::string, std::unique_ptr<MadeUpFeature>> features;
    for (const char* name : {"Race", "Picker", "Bingo", "Monopoly", "Topical"})
        features[name] = std::make_unique<MadeUpFeature>(name, 1, 1);
    features["Topical"]->isActive = false;
    FtueManager::ResetAllFtue();
    const auto shown = [&] {
        std::string names;
        // The map goes through the features by name, so the text is alphabetical whatever the
        // order of the introductions: "Bingo Race " although Race came first.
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
    // Of these only Race and Bingo can be shown. Quest has no feature here, Picker is disabled by
    // its setting, Topical is not active, and Race is queued twice.
    for (const char* name : {"Race", "Quest", "Picker", "Topical", "Race", "Bingo"})
        introduce(name);
    m_game.Run(2);
    // The popup holds back the whole queue, and nothing may be marked as shown while it is open.
    EXPECT_EQ(shown(), "");

    PopupManager::Instance()->RemoveAllPopups();
    m_game.Run(3);
    m_game.Screenshot("introduction");
    EXPECT_EQ(shown(), "Race ");
    m_game.Click("BingoLobbyFTUE/Bubble");
    m_game.Run(2);
    EXPECT_EQ(shown(), "Bingo Race ");

    m_game.Click("BingoLobbyFTUE/Bubble");
    introduce("Race");
    m_game.Run(3);
    // Level 11 is above the limit of 10, so Monopoly stays unannounced although its feature is
    // active.
    RummyModelManager::Instance()->GetUser()->SetLevel(11, 0, 100, false);
    introduce("Monopoly");
    m_game.Run(2);
    EXPECT_EQ(shown(), "Bingo Race ");
}

}

}
