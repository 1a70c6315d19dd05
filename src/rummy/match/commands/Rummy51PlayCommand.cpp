/*
 * Applies the server's answer to a move in Rummy 51, whichever player made it. ProcessPlayData
 * splits by status: HandleRefusal turns a refusal into the callback for the move that was sent,
 * while HandleResponse brings stock, hand counts and table up to date and then deals with the
 * turn. Both paths can take the sent move out of Moves(), so it is not there for a later answer.
 * The queue lock travels in the Answer and goes on to the handlers of the opponent's melds, adds
 * and switches.
 */
#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/match/commands/PlayCommand.h"
#include "rummy/table/TableViews.h"

namespace rummy {

void Rummy51PlayCommand::ProcessPlayData(const MMessage& message, QueueLock lock) const
{
    const auto status = ResponseStatus(message.GetInt(1));
    if (status == ResponseStatus::OK)
        HandleResponse(message, lock);
    else
        HandleRefusal(status);
}

void Rummy51PlayCommand::HandleRefusal(ResponseStatus status)
{
    using enum ResponseStatus;
    // The check relies on the order of the enum: a status added behind IllegalSwitchDiscard throws
    // here until the bound is moved.
    if (status < OK || status > IllegalSwitchDiscard)
        throw Error(Format("the server answers a move with the unknown status {0}", int(status)));

    // Several statuses do not say which kind of move they refuse, so the move that was sent decides.
    GameController& game = Game();
    const std::optional<Move> sent = Moves().TakeSentMove();
    // The last card leaves by itself, and would do so again if the table were only fetched.
    const bool isLastCard = sent == Move::Discard && TableViews::Rummy51()->IsGoingOutWorking();
    // A last card refused with IllegalMoveOrder passes this test and ends in HandleIllegalDiscard
    // below. The same status for any other move goes to the general handler, as does an answer for
    // which no sent move is noted.
    if (!sent || (status == IllegalMoveOrder && !isLastCard))
        return HandleIllegalStatus(status);
    // The two special refusals must be tested before the plain discard, which accepts whatever
    // status is left.
    if (*sent == Move::Discard && status == IllegalContract)
        game.HandleIllegalContract("Lay more points, or undo, before you discard");
    else if (*sent == Move::Discard && status == IllegalSwitchDiscard)
        game.HandleIllegalSwitchDiscard("Lay the joker again before you discard");
    else if (*sent == Move::Discard)
        game.HandleIllegalDiscard("This card can't be discarded now");
    else if (*sent == Move::Meld)
        game.HandleIllegalMeld("These cards are no meld");
    else if (*sent != Move::Add && *sent != Move::Switch)
        return HandleIllegalStatus(status);
    else {
        // The status picks the text and the move picks the handler, so an Add refused with
        // IllegalSwitch shows the first text but still goes to HandleIllegalLayoff.
        const char* text =
            status == IllegalSwitch ? "Open with your own melds first" : "This card doesn't fit there";
        if (*sent == Move::Switch)
            game.HandleIllegalSwitch(text);
        else
            game.HandleIllegalLayoff(text);
    }
}

void Rummy51PlayCommand::HandleResponse(const MMessage& message, const QueueLock& lock) const
{
    const Answer answer(message, lock);
    const auto [ownCards, opponentCards] = ReadCountsBySeat(message.GetComp(9));
    // The table shows a last card by itself, also if the server has discarded it after a time-out.
    if (answer.isOwn && ownCards == 0)
        Moves().TakeSentMove();
    else if (!IsShownOnTable(answer))
        return;
    LiveTable().topDeckCard = answer.topOfStock;
    // The old stock is kept for the comparison after the move: a rise from 0 to 30 redraws the
    // deck there, a fall from 30 to 29 does not.
    const int stockBefore = std::exchange(LiveTable().cardsRemainingInDeck, answer.stock);
    // A card that flies to or from the opponent's fan changes the count there itself.
    const bool isOnMelds =
        answer.move == Move::Meld || answer.move == Move::Add || answer.move == Move::Switch;
    // An opponent's discard that leaves 5 cards therefore only raises the event, while one that
    // leaves 0 sets the count directly.
    if (answer.isOwn || isOnMelds || answer.move == Move::Undo || opponentCards == 0)
        Game().UpdateOppoHandCardsCount(opponentCards);
    else
        Game().OppoNumCardChanged.Raise(opponentCards);

    HandleTableMove(answer, ownCards, opponentCards);
    if (answer.stock > stockBefore)
        Game().UpdateDeckView(answer.stock);
    HandleTableStateAndTurnOwnership(answer);

    const auto table = TableViews::Rummy51();
    if (!answer.isOwn && opponentCards == 1 && (answer.move == Move::Meld || answer.move == Move::Add))
        table->CheckOPPOLastCard();
    const int fullHand = Game().rummyRules->HandSize();
    // The flags are set per seat, and once both hands are smaller than a dealt one the call is
    // skipped, not made with two false flags.
    if (ownCards >= fullHand || opponentCards >= fullHand)
        table->SetHuntParameter(ownCards >= fullHand, opponentCards >= fullHand);
    if (ownCards == 0)
        TableViews::Hand()->ClearHand(true);
}

void Rummy51PlayCommand::HandleTableMove(const Answer& answer, int ownCards, int opponentCards) const
{
    GameController& game = Game();
    // Positions are those of the answer's first part, and the handlers do not agree on their
    // order: the player's meld takes field 2 before field 1, the opponent's field 1 before field
    // 2.
    const auto value = [&](int index) { return answer.first.GetString(index); };
    switch (answer.move) {
    case Move::Discard:
        // The going-out animation shows the opponent's last card.
        if (!answer.isOwn)
            return game.OnCardDiscardedByOpponent(opponentCards != 0, answer.PlayedCard());
        TableViews::Rummy51()->HideContractIndicationPanel();
        return game.OnCardDiscardedByClient(answer.PlayedCard());
    case Move::Meld:
        return answer.isOwn ? game.HandleMeldByPlayer(value(2), value(1), ownCards)
                            : game.HandleMeldByOpponent(value(1), value(2), answer.lock);
    case Move::Add:
        return answer.isOwn ? game.HandleAddByPlayer(value(1), value(2), value(3))
                            : game.HandleAddByOpponent(value(1), value(2), value(3), answer.lock);
    case Move::Switch:
        return answer.isOwn ? game.HandleSwitchByPlayer(value(1), value(2))
                            : game.HandleSwitchByOpponent(value(1), value(2), answer.lock);
    case Move::Undo:
        // Field 2 is passed on only for the player's own undo; nullopt marks the opponent's.
        return game.HandleUndo(ReadTableMelds(answer.moves.GetComp(1)),
                               answer.isOwn ? std::optional(answer.moves.GetString(2)) : std::nullopt);
    default:
        return HandleMove(answer);
    }
}

// The Rummy 51 table puts the player's own cards into the hand itself.
void Rummy51PlayCommand::HandleDraw(const Answer& answer) const
{
    if (answer.isOwn)
        Game().RemoveTopCards(answer.stock);
    else
        BasePlayCommand::HandleDraw(answer);
}

void Rummy51PlayCommand::HandlePickUp(const Answer& answer) const
{
    // The same split as in HandleDraw: for the player's own pick-up only the pile in the table's
    // model changes here.
    if (answer.isOwn)
        LiveTable().RemoveTopCardFromPile();
    else
        BasePlayCommand::HandlePickUp(answer);
}

}
