// The server's verdicts on Rummy 51 table moves.
#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"

#include "common/popups/ToastManager.h"

namespace rummy {

namespace {

constexpr double revertDelay = 0.51; // the card has landed by then

// The view is looked up again at each call. Code that runs later, after a wait or from a popup's
// button, keeps one reference and tests it before use.
Ref<TableAnimationsViewRummy51> TableMelds()
{
    return TableViews::Rummy51();
}

// Shared by the player's own melds, adds and switches, so that each accepted move can be undone in
// the same way.
void OfferUndo(const std::string& id, const std::string& cards)
{
    TableMelds()->OnMeldAddedOnTable(true);
    TableMelds()->EnableUndoBtn(true);
    TableMelds()->UpdateUndoMeldViews(id, cards);
}

// Both HandleIllegalDiscard and HandleIllegalContract end up here. Once the card is back, the
// phase must return to discarding as well, or the player would hold the card without being asked
// for another discard.
void TakeDiscardBack(TableAnimationsViewRummy51& table)
{
    table.ReturnLastDiscard();
    table.EnableUndoBtn(true);
    Game().PhaseToDiscard();
}

}

// --- accepted moves

void GameController::HandleMeldByPlayer(const std::string& id, const std::string& cards,
                                        int remainingCardsCount)
{
    TableMelds()->UpdateMeldID(id, cards);
    OfferUndo(id, cards);
    TableMelds()->CheckCardsAddedOnTable(cards, remainingCardsCount);
}

void GameController::HandleMeldByOpponent(const std::string& cards, const std::string& id,
                                          const QueueLock& lock)
{
    FTUEOnOpponent.Raise(OpponentStages::Drop);
    TableMelds()->ShowOpponentMeld(id, cards, lock);
}

void GameController::HandleAddByPlayer(const std::string& cards, const std::string& id,
                                       const std::string& cardPos)
{
    TableMelds()->SetSingleCardValue(id, cardPos);
    OfferUndo(id, cards);
}

void GameController::HandleAddByOpponent(const std::string& cards, const std::string& id,
                                         const std::string& cardPos, const QueueLock& lock)
{
    FTUEOnOpponent.Raise(OpponentStages::Add);
    // Only the text "0" gives true here; another position, or an empty one, gives false.
    TableMelds()->ShowOpponentAdd(id, cards, cardPos == "0", lock);
}

void GameController::HandleSwitchByPlayer(const std::string& card, const std::string& id)
{
    OfferUndo(id, card);
}

void GameController::HandleSwitchByOpponent(const std::string& card, const std::string& id,
                                            const QueueLock& lock)
{
    // False means that the joker to be replaced is not on this table, so the local melds no longer
    // agree with the server's. The reconnect fetches the state again instead of guessing at a
    // repair.
    if (TableMelds()->ShowOpponentSwitch(id, card, lock))
        return;
    LogError("Joker not found where opponent is making a switch");
    Reconnecting().ReconnectForRefresh(false);
}

void GameController::HandleUndo(const std::vector<TableMeld>& allMelds,
                                const std::optional<std::string>& handCards)
{
    TableMelds()->RevertTableState(allMelds, handCards);
}

void GameController::UpdateOppoHandCardsCount(int cardsCount)
{
    // The view gets the count before the event goes out, so listeners that look at the table find
    // it up to date.
    TableMelds()->UpdateOppoCurrentCardsInfo(cardsCount);
    OppoNumCardChanged.Raise(cardsCount);
}

// --- refused moves

Routine GameController::RefuseAndRevert(std::string errorMsg,
                                        std::function<void(TableAnimationsViewRummy51&)> revert)
{
    // The table is taken before the wait and tested after it, because the player may have left in
    // the meantime. The message and the action are parameters by value, since references could
    // dangle once the caller has returned.
    const auto table = TableMelds();
    ToastManager::Instance()->ShowInstantToast(errorMsg);
    co_await RealSeconds(revertDelay);
    if (table)
        revert(*table);
}

void GameController::HandleIllegalMeld(const std::string& errorMsg)
{
    // The popup may be closed much later, so the action holds on to the table of the refused meld
    // and tests it then.
    const auto takeBack = [table = TableMelds()] {
        if (table)
            table->OnMeldAddedOnTable(false);
    };
    Popups().ShowMessagePopup(errorMsg, AddMode::ShowAndKeep, true, {this, takeBack}, "OK");
}

void GameController::HandleIllegalContract(const std::string& errorMsg)
{
    ToastManager::Instance()->ShowInstantToast(errorMsg);
    // No wait comes first here, unlike in RefuseAndRevert, so the discard goes back as soon as the
    // toast is up.
    TakeDiscardBack(*TableMelds());
    TableMelds()->ShowContractIndicationPanel();
    TableMelds()->OnMeldAddedOnTable(false);
}

void GameController::HandleIllegalSwitch(const std::string& errorMsg)
{
    // The member pointer fits the std::function parameter, which calls it on the table it is
    // given.
    RefuseAndRevert(errorMsg, &TableAnimationsViewRummy51::RevertSwitch);
}

void GameController::HandleIllegalLayoff(const std::string& errorMsg)
{
    RefuseAndRevert(errorMsg, &TableAnimationsViewRummy51::RevertLayOff);
}

void GameController::HandleIllegalDiscard(const std::string& errorMsg)
{
    RefuseAndRevert(errorMsg, TakeDiscardBack);
}

}
