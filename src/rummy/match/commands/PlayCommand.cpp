/*
 * Applies the server's answer to a move to the table. Apply picks the handler of the current game
 * and, if the player has drawn a hidden card, shows that card before the answer is processed.
 * Processing checks the status, unpacks the message into an Answer, plays the move, and then sets
 * turn, state and timers, in that order. A refused move, or one the server made in the player's
 * place, is not played but leads to a fresh fetch of the table. A queue lock travels with the
 * answer to the animations.
 */
#include "rummy/match/commands/PlayCommand.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/CommandFactory.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/table/TableViews.h"

#include "common/comm/MatchCommand.h"

namespace rummy {

namespace {

constexpr int topOfStockField = 8;

const MatchCommand<BasePlayCommand> play("C4");

// The moves of a knock, or of the defender's answer to it.
struct LaidHand {
    // Reads the rows in message order and then sorts the lay-offs by their order number. The sort
    // is stable, so lay-offs with equal numbers stay in the order of the message.
    LaidHand(const CompositeParam& moves, Move kind)
    {
        for (const CompositeParam* move : moves.Rows())
            Read(*move, kind);
        std::ranges::stable_sort(adds, {}, &AddOperation::order);
    }

    void Read(const CompositeParam& values, Move kind)
    {
        // The row whose code equals the kind carries the unmatched cards. Melds are accepted in
        // both kinds, a discard only in a knock and lay-offs only in the defender's answer. Any
        // other row throws, and the hand is then not shown.
        const auto move = Move(values.GetInt(0));
        if (move == kind) {
            leftovers = values.IsEmpty(1) ? CardsList() : CardsList(values.GetString(1));
        } else if (move == Move::Meld) {
            const CardsList cards(values.GetString(1));
            // The message does not name the type of a meld, so it is derived from the cards. The
            // id is kept because lay-offs name their meld by it.
            melds.emplace_back(cards, Meld::GetMeldType(cards)).id = values.GetString(2);
        } else if (move == Move::Discard && kind == Move::Knock) {
            discard = Card(values.GetString(1));
        } else if (move == Move::Add && kind == Move::Done) {
            // "L2" means the left end with order 2. Any first letter other than L counts as the
            // right end.
            const std::string& position = values.GetString(3); // "L" or "R", then the order
            adds.push_back({Card(values.GetString(1)), values.GetString(2), position.starts_with('L'),
                            SimpleParam(position.substr(1)).ToInt()});
        } else {
            throw Error("illegal move found in Knock sequence with code " + values.GetString(0));
        }
    }

    CardsList leftovers;
    std::vector<Meld> melds;
    std::vector<AddOperation> adds;
    Card discard;
};

void DiscardAfterTaking(Card card, const QueueLock& lock)
{
    // The callback holds its own copy of the lock, so the lock lasts at least until the discard
    // has been passed on.
    TableViews::Shuffle()->DiscardAfterTaking(
        [card, lock] { Game().OnCardDiscardedByOpponent(true, card, lock); });
}

// Returns the card that the player has drawn without seeing it, or none.
Card HiddenCardIn(const MMessage& message)
{
    // Must run before the answer is processed, because processing overwrites topDeckCard. A card
    // known there was not hidden, and a refused move has no card to show.
    const RummyTable& table = LiveTable();
    if (table.State() != RummyGameState::WaitingForAck || !table.topDeckCard.IsNone() ||
        BasePlayCommand::ResponseStatus(message.GetInt(1)) != BasePlayCommand::ResponseStatus::OK)
        return {};
    const CompositeParam& move = message.GetComp(2).GetComp(0);
    const bool isDraw = Move(move.GetInt(0)) == Move::Draw && !move.IsEmpty(1);
    return isDraw ? Card(move.GetString(1)) : Card();
}

// Gives the state after a move, or nothing if the present state should stay. In the Play phase a
// passing turn means the next player has to draw, and a turn that stays means the mover still has
// to discard. If the opponent discards and the player is next, the result is PlayerTurnDraw; if
// the player draws, it is PlayerTurnDiscard.
std::optional<RummyGameState> StateFor(GameState phase, bool isPlayerNext, bool turnPasses)
{
    using enum RummyGameState;
    switch (phase) {
    case GameState::Pass:
        if (!turnPasses)
            LogWarning("The server lets the same player pass again");
        return isPlayerNext ? PlayerPass : OppoPass;
    case GameState::Play:
        if (turnPasses)
            return isPlayerNext ? PlayerTurnDraw : OppoTurnDraw;
        if (isPlayerNext && LiveTable().State() == PlayerTurnDrawToDiscard)
            return std::nullopt; // the player still drags the drawn card
        return isPlayerNext ? PlayerTurnDiscard : OppoTurnDiscard;
    case GameState::BetweenRounds:
        if (turnPasses)
            LogWarning("The round ends although the turn goes to the other player");
        return EndRound;
    default:
        return std::nullopt;
    }
}

}

// The members are initialised in the order of their declaration: first needs moves, and lock needs
// phase. Since moves and first are references, an Answer must not outlive its message.
BasePlayCommand::Answer::Answer(const MMessage& message, const QueueLock& untilShown)
    : moves(message.GetComp(2)),
      first(moves.GetComp(0)),
      move(Move(first.GetInt(0))),
      isOwn(LocalSeat(message.GetString(3)) == GameController::client),
      isPlayerNext(LocalSeat(message.GetString(4)) == GameController::client),
      stock(ReadCount(message, 5)),
      phase(GameState(message.GetInt(6))),
      turnTime(ReadSeconds(message, 7)),
      topOfStock(message.IsEmpty(topOfStockField) ? Card() : ReadCard(message.GetString(topOfStockField))),
      lock(phase == GameState::GameOver ? QueueLock() : untilShown) // the end of the match doesn't wait
{
}

// A draw is sent when its card has reached the hand. If the server has hidden that card, the answer waits for
// it instead.
void BasePlayCommand::Apply(const MMessage& message, QueueLock lock)
{
    const BasePlayCommand& command = CommandFactory::GetPlayCommand();
    const Card card = HiddenCardIn(message);
    if (card.IsNone())
        return command.ProcessPlayData(message, std::move(lock));
    // The card is shown later than this call returns, so the callback owns a copy of the message
    // and the lock itself. It is mutable because the lock is moved out of it.
    TableViews::Animation()->ShowDrawnCard(card, [&command, message, lock = std::move(lock)]() mutable {
        command.ProcessPlayData(message, std::move(lock));
    });
}

void PlayCommand::ProcessPlayData(const MMessage& message, QueueLock lock) const
{
    // The comparison relies on the order of the enum. Here 0 is success and 1 to 6 are refusals; 7
    // to 10 exist in the enum but count as unknown in this game and throw.
    const auto status = ResponseStatus(message.GetInt(1));
    if (status < ResponseStatus::OK || status > ResponseStatus::IllegalMoveOrder)
        throw Error(Format("the server answers a move with the unknown status {0}", int(status)));
    if (status != ResponseStatus::OK)
        return HandleIllegalStatus(status);

    // The checks come before the first change to the table, so a move that is not shown leaves it
    // untouched.
    const Answer answer(message, lock);
    if (!IsShownOnTable(answer))
        return;
    // If the field is empty, this becomes no card, which is how HiddenCardIn recognises a hidden
    // draw at the next answer.
    LiveTable().topDeckCard = answer.topOfStock;
    HandleMove(answer);
    HandleTableStateAndTurnOwnership(answer);
}

void BasePlayCommand::HandleIllegalStatus(ResponseStatus responseStatus)
{
    LogError(Format("{0} response status received", responseStatus));
    Reconnecting().ReconnectForRefresh(false);
}

// The order of the tests matters. TakeSentMove is reached for the player's own moves other than
// Done, and it stands before the tests for a pass and a knock, so that these use up their sent
// move as well.
bool BasePlayCommand::IsShownOnTable(const Answer& answer)
{
    if (Game().gameState == GameState::BetweenRounds && answer.phase < GameState::BetweenRounds)
        throw Error("a move of the next round has arrived without its deal");
    if (answer.phase == GameState::Deal)
        throw Error("nobody can move while the cards are dealt");
    // The server always lays off for the player, and a pass or a knock is drawn from the answer alone.
    if (!answer.isOwn || answer.move == Move::Done || Moves().TakeSentMove() || answer.move == Move::Pass ||
        answer.move == Move::Knock)
        return true;
    LogWarning("the server has moved for the player; fetching the table again");
    Reconnecting().ReconnectForRefresh(false);
    return false;
}

// Draw and pickup go through virtual methods, since a derived game may handle them differently.
// Meld and Add are legal inside a knock or its answer, but not as the first move.
void BasePlayCommand::HandleMove(const Answer& answer) const
{
    switch (answer.move) {
    case Move::Pass:
        return HandlePassTurn(answer);
    case Move::Draw:
        return HandleDraw(answer);
    case Move::Pickup:
        return HandlePickUp(answer);
    case Move::Discard:
        return HandleDiscardCard(answer);
    case Move::Knock:
        return HandleKnock(answer);
    case Move::Done:
        return HandleDone(answer);
    case Move::DrawDiscard:
        return HandleDrawDiscard(answer);
    case Move::PickDiscard:
        return HandlePickDiscard(answer);
    case Move::Meld:
    case Move::Add:
        throw Error(Format("{0} is not a legal first move", answer.move == Move::Meld ? "Meld" : "Add"));
    default:
        throw Error(Format("the server has made the unknown move {0}", int(answer.move)));
    }
}

void BasePlayCommand::HandlePassTurn(const Answer& answer)
{
    if (answer.isOwn)
        Game().OnClientPassTurn();
    // This state is provisional. The step after the move replaces it if the phase calls for
    // another one.
    LiveTable().SetState(answer.isOwn ? RummyGameState::PlayerPass : RummyGameState::OppoPass);
}

void BasePlayCommand::HandleDraw(const Answer& answer) const
{
    // The player's own draw names the card. The opponent's passes on just the stock count, and the
    // lock that covers the animation.
    if (answer.isOwn)
        Game().OnClientCardDrawnFromDeck(answer.PlayedCard(), answer.stock);
    else
        Game().OnOpponentCardDrawnFromDeck(answer.stock, answer.lock);
}

void BasePlayCommand::HandlePickUp(const Answer& answer) const
{
    if (answer.isOwn)
        Game().OnClientPickedUpDiscardedCardFromPile(answer.PlayedCard());
    else
        Game().OnOpponentPickedUpDiscardedCardFromPile(answer.lock);
}

void BasePlayCommand::HandleDiscardCard(const Answer& answer)
{
    if (answer.isOwn)
        Game().OnCardDiscardedByClient(answer.PlayedCard());
    else
        Game().OnCardDiscardedByOpponent(true, answer.PlayedCard());
}

void BasePlayCommand::HandleDrawDiscard(const Answer& answer)
{
    if (answer.isOwn)
        return Game().OnClientDrawDiscard(answer.PlayedCard(), answer.stock);
    // No lock is passed with the draw, because the discard that follows is the last part of the
    // move and carries it.
    Game().OnOpponentCardDrawnFromDeck(answer.stock);
    DiscardAfterTaking(answer.PlayedCard(), answer.lock);
}

void BasePlayCommand::HandlePickDiscard(const Answer& answer)
{
    if (answer.isOwn)
        return;
    Game().OnOpponentPickedUpDiscardedCardFromPile();
    DiscardAfterTaking(answer.PlayedCard(), answer.lock);
}

void BasePlayCommand::HandleKnock(const Answer& answer)
{
    const LaidHand hand(answer.moves, Move::Knock);
    // A knock without unmatched cards is gin and gets its own sound.
    if (hand.leftovers.empty())
        Sounds().playGin();
    else
        Sounds().playKnock();
    Models().isKnockActive = true;
    if (answer.isOwn)
        MatchTable::Instance()->OnPlayerKnock(hand.leftovers, hand.melds, hand.discard);
    else
        MatchTable::Instance()->OnOpponentKnock(hand.leftovers, hand.melds, hand.discard);
}

void BasePlayCommand::HandleDone(const Answer& answer)
{
    const LaidHand hand(answer.moves, Move::Done);
    if (answer.isOwn)
        MatchTable::Instance()->OnPlayerDone(hand.leftovers, hand.melds, hand.adds, answer.lock);
    else
        MatchTable::Instance()->OnOpponentDone(hand.leftovers, hand.melds, hand.adds, answer.lock);
}

void BasePlayCommand::HandleTableStateAndTurnOwnership(const Answer& answer)
{
    Log(Format("{0} has made the move {1}. {2} is next, in the phase {3}",
               answer.isOwn ? "The player" : "The opponent", answer.move,
               answer.isPlayerNext ? "The player" : "The opponent", answer.phase),
        Module::Game);
    RummyTable& table = LiveTable();
    // These values are set even when the match is over. State, turn count and timers are then left
    // alone, because the return below comes first.
    table.currentPlayer = answer.isPlayerNext ? GameController::client : GameController::opponent;
    table.totalTimeOnTimer = float(answer.turnTime);
    Game().gameState = answer.phase;
    if (answer.phase == GameState::GameOver)
        return;

    // The turn passes when the mover and the next player differ. If the player discards and the
    // opponent is next, isOwn is true and isPlayerNext is false, so it passes; after the player's
    // own draw both are true, and it does not.
    const bool turnPasses = answer.isOwn != answer.isPlayerNext;
    if (turnPasses && answer.isPlayerNext) {
        // Counts the player's turns alone, so it grows when the turn comes from the opponent.
        ++table.currPlayerTurn;
        Game().TurnPassed();
    }
    if (const auto state = StateFor(answer.phase, answer.isPlayerNext, turnPasses))
        table.SetState(*state);
    // A player who moves again keeps the running timer, and between rounds no turn is timed.
    if (!turnPasses || answer.phase == GameState::BetweenRounds)
        return;

    Sounds().startTurn();
    const auto timers = TableViews::Timers();
    if (answer.isPlayerNext)
        timers->TurnTimerPointerToClient(true);
    else
        timers->TurnTimerPointerToOpponent(true);
    timers->StartTimer(false);
}

}
