/*
 * Rebuilds a match from the server's snapshot after the connection was lost or the program
 * restarted. The answer is first sorted: a missing match leads to the lobby, an ended one may
 * belong to results already on screen, and a rematch may have started meanwhile. Otherwise
 * ReadSnapshot fills models and table, and HandleRefreshView then draws them and lets play go on,
 * or starts the end of the match. Gin and Rummy 51 supply their own fields and views. An exception
 * on the way abandons the reconnect.
 */
#include "rummy/match/commands/ReconnectCommand.h"

#include "common/comm/MatchCommand.h"
#include "common/marketing/IMSController.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/commands/CommandFactory.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/match/commands/StartRoundCommand.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"

#include "cardGames/match/MatchLife.h"
#include "cardGames/store/PurchaseController.h"

namespace rummy {

namespace {

const MatchCommand<BaseReconnectCommand> reconnect("C8");

// The names are the positions of the fields in the message. Position 4 is skipped, and from Dealer
// on they count up from 5, so Phase is 7 and HandSizes is 25. A name inserted in the middle would
// shift those after it.
enum Field {
    Status,
    GameId,
    Players,
    Hand,
    Dealer = 5,
    ToMove,
    Phase,
    TimeLeft,
    TurnTime,
    Round,
    Stock,
    Pile,
    HasDrawn, // Rummy 51
    Standings,
    TopOfStock,
    Games,
    Banks,
    BankTotal,
    KnockLimit,
    StartData,
    HasPassed, // gin
    RoundData,
    TurnCount,  // gin; in Rummy 51 it need not be a number
    TableMelds, // Rummy 51
    HandSizes,  // Rummy 51
};

constexpr int client = GameController::client;
constexpr int opponent = GameController::opponent;

// Needs both players to exist, which ReadSnapshot has checked. The fields of the two games read
// the hand, the pile and the current player set here, so this must run before them.
void ReadTable(const MMessage& message, RummyTable& table)
{
    const int round = ReadPoints(message, Round);
    // Stores the new round and compares it with the old one in a single step. Within the same
    // round, the first upcard and the order of the hand on screen are kept.
    if (std::exchange(table.currRound, round) != round) { // They were those of an earlier round.
        table.firstFacedUpCardInRound = Card();
        TableViews::Hand()->OverrideCurrentHand({});
    }
    table.GetPlayer(client)->hand = CardsList(message.GetString(Hand));
    table.discardPile = ReadPile(message.GetString(Pile));
    table.cardsRemainingInDeck = ReadCount(message, Stock);
    table.topDeckCard = ReadCard(message.GetString(TopOfStock));
    table.dealer = LocalSeat(message.GetString(Dealer));
    table.currentPlayer = LocalSeat(message.GetString(ToMove));
    std::tie(table.GetPlayer(client)->score, table.GetPlayer(opponent)->score) =
        ReadPointsBySeat(message.GetComp(Standings));
    for (const int seat : {client, opponent})
        table.GetPlayer(seat)->CountAsPresent();
    const std::string turnsOfBoth = message.IsEmpty(TurnCount) ? "" : message.Get(TurnCount).Value();
    // The number counts the turns of both players, so half of it belongs to the player, and an odd
    // turn is added if the player is to move. A count of 7 gives 4 with the player to move and 3
    // otherwise. Text that is no number leaves the old count.
    if (const auto turns = engine::data::ParseNumber<int>(turnsOfBoth))
        table.currPlayerTurn = *turns / 2 + (table.currentPlayer == client ? *turns % 2 : 0);
    table.timeLeftOnTimer = float(ReadSeconds(message, TimeLeft));
    table.totalTimeOnTimer = float(ReadSeconds(message, TurnTime));
    table.SetGlobalTimer(ReadSeconds(message, BankTotal));
    if (message.ContainsComp(Banks))
        table.UpdateGlobalTimers(message.GetComp(Banks).ToFloatList());
    table.SetMaximumDeadwood(ReadPoints(message, KnockLimit));
}

void ReadExtraData(const MMessage& message, RummyTable& table, bool isRematch)
{
    const Json startData = ReadJson(message, StartData);
    if (startData)
        Log("The match began with " + startData.Write());
    Models().activeMatch->gameTransId = startData["tId"].Int();
    const auto voucher = startData["vId"].As<std::string>();
    if (isRematch)
        StartRoundCommand::CountMatch(*Models().ActiveRummyMatch(), voucher);
    else if (voucher) // A restarted program has not seen the deal, which told it first.
        Ending().matchOfVoucher = Models().lastGameID;
    // The start data goes first and the round data below may replace its penalty. In round 1 no
    // round has ended yet, so the value of the start stands.
    ApplyQuitPenalty(table, startData);

    const Json roundData = ReadJson(message, RoundData);
    if (roundData)
        Log("The last round ended with " + roundData.Write());
    if (table.currRound > 1)
        UpdateQuitPenalty(table, roundData);

    if (startData["ims"])
        IMSController::Instance()->ParseIMSData(startData["ims"], true);
    PurchaseController::Instance()->UpdatePurchaser(Models().cashier);
    MatchLife::StartRound({.id = Models().lastGameID,
                           .match = Models().ActiveRummyMatch(),
                           .isFirstRound = isRematch, // that the player sees
                           .isReconnect = true,
                           .startData = startData,
                           .roundData = roundData});
}

// Must run before the snapshot is read. The snapshot is rejected unless its id equals lastGameID,
// and the full reconnect makes it build a new table instead of reusing that of the ended match.
void LeaveResultsFor(const std::string& rematch)
{
    Game().progress = MatchProgress::Fetching;
    Ending().OnMatchRunning();
    Ending().CloseResults();
    Models().lastGameID = rematch;
    Reconnecting().isFullReconnect = true;
    AccountRefresh::Instance()->FetchBalance(); // The buy-in has been taken.
}

// The draw flag matters in the Play phase alone: it decides between drawing and discarding.
// GameOver falls to the default and gives EndGame.
RummyGameState StateAfterReconnect(GameState phase, bool isPlayerNext, bool hasDrawn)
{
    using enum RummyGameState;
    switch (phase) {
    case GameState::Deal:
        return Deal;
    case GameState::Pass:
        return isPlayerNext ? PlayerPass : OppoPass;
    case GameState::Play:
        return hasDrawn ? (isPlayerNext ? PlayerTurnDiscard : OppoTurnDiscard)
                        : (isPlayerNext ? PlayerTurnDraw : OppoTurnDraw);
    case GameState::BetweenRounds:
        return EndRound;
    default:
        return EndGame;
    }
}

// The coroutine keeps a reference to the button, which therefore has to exist until the next
// frame.
Routine TapInNextFrame(DrawFromDeckButtonView& stock)
{
    co_await NextFrame();
    stock.HandleClick();
}

// A player who has seen the stock's top card must draw it.
void FinishInterruptedDraw(const RummyTable& table)
{
    // The saved card is compared with the stock's top card. If they are equal, the draw is
    // repeated for the player; in any state other than the player's draw, the saved card is out of
    // date and is reset.
    const auto saved = RummyStateController::Instance();
    if (table.State() != RummyGameState::PlayerTurnDraw)
        return saved->ResetLastSeenTopDeckCard();
    if (saved->GetLastSeenTopDeckCard() == table.topDeckCard.ToString())
        TapInNextFrame(*TableViews::Animation()->deckView);
}

}

void BaseReconnectCommand::Execute(const MMessage& message)
{
    CommandFactory::GetReconnectCommand().ProcessReconnectCommand(message);
}

void BaseReconnectCommand::ProcessReconnectCommand(const MMessage& message) const
{
    Log("The server answers the return to the match");
    const bool isFound = message.GetInt(Status) == 0;
    // The phase is read only if the match was found.
    const bool isOver = isFound && GameState(message.GetInt(Phase)) == GameState::GameOver;
    // A rematch has begun without the player, who is still at the results of the match before.
    // A finished one may have that match's id, too, but counts a game more.
    const bool isOfEndedMatch = isOver && ReadPoints(message, Games) <= Models().totalNumOfGames;
    const bool isRematch =
        Ending().Result() && isFound && Ending().IsRematch(message.GetString(GameId), isOfEndedMatch);
    // If it has ended, too, a login tells how. If the player is leaving, a login leads back to it.
    if (isRematch && (isOver || Scenes().isLoading))
        return Reconnecting().LeaveForNewLogin();
    // The results stay on screen in this branch, so the snapshot is not read and the table not
    // redrawn.
    if (Ending().Result() && !isRematch) { // Or the match's end has overtaken this answer.
        // There is no seat to answer from, or the request for a rematch was lost with the connection.
        if (!isFound || Ending().IsRematchOpen())
            GameServer().OnRematchAnswer.Raise(client, false);
        return Reconnecting().SetEndReconnection();
    }
    // From here on, either no results are open or a rematch is running, so an open offer of a
    // rematch has no further use.
    Ending().CloseRematch();
    if (!isFound) {
        MultiPlayerUtils::DeleteLastGameFlag();
        Log("Returning to lobby scene because there is no match to reconnect to");
        return Reconnecting().AbandonReconnect("This match has ended.\nYou are back in the lobby.");
    }
    try {
        if (isRematch)
            LeaveResultsFor(message.GetString(GameId));
        // The snapshot is an argument and is read completely before the refresh starts. If reading
        // throws, nothing of it is drawn.
        HandleRefreshView(message, ReadSnapshot(message, isRematch));
    } catch (const std::exception& error) {
        // Half a table cannot be played on, and its messages would stay blocked.
        LogError(error.what());
        Reconnecting().AbandonReconnect();
    }
}

// Fills the models and the table, and returns whether the player to move has already drawn. The
// order is binding: the table must exist before its fields are read, and the phase must be set
// before the game's own fields, which depend on it.
bool BaseReconnectCommand::ReadSnapshot(const MMessage& message, bool isRematch) const
{
    GameController& game = Game();
    RummyModelManager& models = Models();
    // The phases are compared by their order in the enum. An unknown number throws before anything
    // has been changed.
    const auto phase = GameState(message.GetInt(Phase));
    if (phase < GameState::Deal || phase > GameState::GameOver)
        throw Error(Format("the table is in the unknown state {0}", int(phase)));
    Reconnecting().StopViewsFromListeningToTableEvents();

    if (message.GetString(GameId) != models.lastGameID)
        throw Error("the table's state is that of another match");
    // Without a table, the return becomes a full one even if it did not begin so.
    // HandleRefreshView reads the same flag to decide what a new table still has to show.
    if (!models.table || Reconnecting().isFullReconnect) {
        Reconnecting().isFullReconnect = true;
        MultiPlayerUtils::GenerateTableAndPlayers(message.GetComp(Players), nullptr);
    }
    RummyTable& table = LiveTable();
    if (!table.GetPlayer(client) || !table.GetPlayer(opponent))
        throw Error("the table's state does not list both players");
    game.gameState = phase;
    if (!Reconnecting().HandleReconnection())
        throw Error("the running match is unknown");
    models.totalNumOfGames = ReadPoints(message, Games);
    // The count of the last login lacks a match that was still running then.
    if (models.GetUser()->GetTotalGamesPlayed() <= models.totalNumOfGames)
        models.GetUser()->CountMatch(models.lastGameID, models.CurrentGameType());

    ReadTable(message, table);
    const bool hasDrawn = ReadGameFields(message, table);
    ReadExtraData(message, table, isRematch);
    if (Search().cachedBotData.empty())
        Search().cachedBotData = MultiPlayerUtils::ReGenerateBotDataFromExisting({table.GetUser(opponent)});
    return hasDrawn;
}

void BaseReconnectCommand::HandleRefreshView(const MMessage& message, bool hasDrawn) const
{
    GameController& game = Game();
    RummyTable& table = LiveTable();
    const auto screen = TableViews::Screen();
    const auto views = MatchTable::Instance();
    Ending().roundEndedByHittingTheWallOrOnDisconnection = game.gameState == GameState::BetweenRounds;
    screen->AbandonAnimationSequence();
    // The state is derived from the phase, the player to move and the draw flag, and is set before
    // the views are refreshed.
    table.SetState(StateAfterReconnect(game.gameState, table.currentPlayer == client, hasDrawn));

    // Play messages stay blocked until the closing message has started the end of the match.
    if (game.gameState == GameState::GameOver) {
        // Waiting moves are dropped, since the snapshot already contains them, but the closing
        // message is kept because the end of the match depends on it.
        Commands().ClearCommandsInQueueExceptWithCode(QueueTypes::Game, "C5");
        if (Reconnecting().isFullReconnect)
            views->RefreshViews(); // A new table has shown nothing yet.
        screen->HideUIElements();
        return Reconnecting().HandleEndGameReconnect();
    }

    Log("Reconnect - resetting table");
    Commands().ClearCommandsQueues(); // the snapshot contains whatever they would have told
    game.LeaveTutorial();
    // The shared views come first, and the game's own additions are put on top of them.
    views->RefreshViews();
    RefreshGameViews(message);
    views->ShowBanner(true);
    if (Reconnecting().isFullReconnect)
        TableViews::Contents()->ShowGameRules(true);
    Reconnecting().HideReconnectNotices();
    Reconnecting().SetEndReconnection();
    game.progress = MatchProgress::Playing;
    // Comes last, because the tap it may trigger is a real move and needs a table that is ready
    // for play.
    FinishInterruptedDraw(table);
}

// --- gin

bool ReconnectCommand::ReadGameFields(const MMessage& message, RummyTable& table) const
{
    TableViews::Animation()->passKnockView->hasPlayerPassed = message.GetString(HasPassed) == "1";
    // While the players may still pass, nothing has been discarded, so the front of the pile is
    // the card turned up at the deal.
    if (Game().gameState == GameState::Pass && !table.discardPile.empty())
        table.firstFacedUpCardInRound = table.discardPile.front();

    const int handSize = Game().rummyRules->HandSize();
    // With a hand size of 10, a hand of 10 gives 0 and one of 11 gives 1, which means a card has
    // been drawn. A hand of 9 gives -1 and throws. Later phases are exempt from the check.
    const int spare = int(table.GetPlayer(client)->hand.size()) - handSize;
    if (Game().gameState <= GameState::Play && spare != 0 && spare != 1)
        throw Error(
            Format("client received illegal hand (not {0}/{1} cards) while re-connecting on its turn.",
                   handSize, handSize + 1));
    if (table.currentPlayer == client)
        return spare == 1;
    // The opponent holds the card that neither the stock nor the pile has.
    const int left = table.cardsRemainingInDeck + int(table.discardPile.size());
    return left == Game().rummyRules->InitialDeckSize();
}

// --- Rummy 51

bool Rummy51ReconnectCommand::ReadGameFields(const MMessage& message, RummyTable& table) const
{
    // The server may send only the pile's top cards. The second one stands in for all that lie beneath.
    CardsList& pile = table.discardPile;
    // With an initial size of 80 and 75 cards left, 5 have been drawn. A pile of 2 then gets 3
    // copies of its front card below it, so it holds 5 and the real top card stays at the end.
    const int drawn = Game().rummyRules->InitialDeckSize() - table.cardsRemainingInDeck;
    if (drawn > 2 && pile.size() == 2)
        pile.insert(pile.begin(), size_t(drawn) - 2, Card(pile.front()));
    // If the opponent is to move, the draw counts as done, so the state in the Play phase becomes
    // OppoTurnDiscard. The field is consulted for the player alone.
    return table.currentPlayer != client || message.GetString(HasDrawn) == "1";
}

void Rummy51ReconnectCommand::RefreshGameViews(const MMessage& message) const
{
    // Only the opponent's number is needed, as the player's own hand has arrived card by card.
    Game().UpdateOppoHandCardsCount(ReadCountsBySeat(message.GetComp(HandSizes)).second);
    Game().HandleUndo(ReadTableMelds(message.GetComp(TableMelds)), std::nullopt);
}

}
