/*
 * Keeps the Rummy 51 table in step with the state of the match and clears or rebuilds it. Entering
 * a state first informs the listeners and then the base class; leaving one ends the work that
 * belonged to it, such as the blinking deck or the turn's pending move. Clearing is layered:
 * ResetRound stops timers, hunt and drag, then calls ResetTable, which calls EndTurn before it
 * removes the melds. HandleReconnect builds the cards up again and reopens the meld area.
 * Questions about the contract go to the indication panel, which keeps the points.
 */
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

#include "rummy/match/MatchServices.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableView.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/hand/Rummy51HandView.h"
#include "rummy/table/rummy51/ButtonsSpinView.h"
#include "rummy/table/rummy51/ContractIndicationPanelView.h"
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"
#include "rummy/table/rummy51/Rummy51GoingOut.h"
#include "rummy/table/rummy51/Rummy51Hints.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "rummy/table/rummy51/TableContentsViewRummy51.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(TableAnimationsViewRummy51, m_entireMeldViewHolder, m_tableContentsView,
                   m_contractIndicationPanel, m_btnUndo, m_meldAreaBox, m_discardBoxPosition, m_tapHoldTime,
                   SendUndoCommand, SendReconnect)

void TableAnimationsViewRummy51::OnCreated()
{
    m_hand = handView.As<Rummy51HandView>();
    m_melds = Get<Rummy51MeldManager>();
    m_selection = Get<Rummy51SelectedCardController>();
    m_hints = Get<Rummy51Hints>();
    m_goingOut = Get<Rummy51GoingOut>();
    m_tableContentsView->GetButtonsSpinView()->OnHunt.Add(this, &TableAnimationsViewRummy51::Hunt);
    TableView::Instance()->OnCardsFolded.Add(this, &TableAnimationsViewRummy51::ResetRound);
}

// --- following the table

void TableAnimationsViewRummy51::TableStateEnter(RummyGameState state)
{
    // Listeners hear of the state before the base class acts on it, and get the player right after
    // it. Without a current player, PlayerInfo is left out.
    TableStateChanged.Raise(state);
    if (const auto player = m_table->GetPlayer(m_table->currentPlayer))
        PlayerInfo.Raise(*player);

    BaseTableAnimationView::TableStateEnter(state);
    if (state == PlayerTurnDraw)
        m_hints->StartDeckBlinkTimer();
    if (state == EndGame) {
        // Both run on their own and would otherwise outlast the game that they belong to.
        m_huntRoutine.Stop();
        m_goingOut->StopLastCard();
    }
}

void TableAnimationsViewRummy51::TableStateExit(RummyGameState state)
{
    BaseTableAnimationView::TableStateExit(state);
    if (state == Deal) {
        // Done on leaving Deal rather than on entering it, when there would be no dealt hand to
        // search for melds.
        m_contractIndicationPanel->Init();
        m_hand->DetectMelds();
    } else if (state == PlayerTurnDraw) {
        m_hints->StopDeckBlink();
    } else if (state == PlayerTurnDiscard) {
        EndTurn();
    }
}

void TableAnimationsViewRummy51::EndTurn()
{
    // Only forgets the move. Its cards stay where they are; putting them back is the work of
    // TakeBackPendingMove.
    m_pending.reset();
    m_hasTableMoves = false;
    m_selection->ClearCurrSelectedCards();
    EnableUndoBtn(false);
    HideHighlights();
}

void TableAnimationsViewRummy51::PlayStartGameTurnAnimation(Action action)
{
    HandArranger::Instance()->ArrangeOptimalHand();
    action();
}

// --- clearing and rebuilding

// The hand and the pile have just been cleared, for a deal or for a reconnect.
void TableAnimationsViewRummy51::ResetRound()
{
    m_tapAndHoldTimer.Stop();
    // Has to come before the hunt is stopped, since IsHuntWorking() asks that very routine. The |=
    // keeps an earlier interruption: a second reset finds no hunt running, but must not wipe the
    // mark.
    m_isHuntInterrupted |= IsHuntWorking() && IsIn(PlayerTurnDiscard);
    m_huntRoutine.Stop();
    m_huntResumption.Stop();
    m_goingOut->Reset();
    m_dragged = {};
    m_hints->StopDeckBlink();
    m_tableContentsView->GetButtonsSpinView()->ResetsBtnSpinAnimatorState();
    m_contractIndicationPanel->ShowHide(false);
    ResetTable();
    EnableMeldViewArea(false, false);
}

void TableAnimationsViewRummy51::ResetTable()
{
    EndTurn();
    ClearExistingMelds();
    m_contractIndicationPanel->Reset();
}

void TableAnimationsViewRummy51::ClearExistingMelds()
{
    m_melds->ClearExistingMelds();
}

void TableAnimationsViewRummy51::EnableMeldViewArea(bool enable, bool isFadeIn)
{
    // The contract's value is handed over even when the area is being disabled; the fade applies
    // only to enabling.
    m_entireMeldViewHolder->Enable51ToMeldArea(ContractIndicationPanelView::ContractValue());
    m_entireMeldViewHolder->EnableMeldViewArea(enable);
    if (enable && isFadeIn)
        m_entireMeldViewHolder->FadeInMeldArea(0.2);
}

void TableAnimationsViewRummy51::HandleReconnect(const CardsList& cards, const CardsList& discardPile)
{
    ResumeListening();
    RebuildCards(cards, discardPile);
    EnableMeldViewArea(true, true);
    // ResetRound has stopped the blinking, and the timer is otherwise started only on entering the
    // state, so a draw that is still due needs it started here.
    if (IsIn(PlayerTurnDraw))
        m_hints->StartDeckBlinkTimer();
}

void TableAnimationsViewRummy51::SendReconnect()
{
    Reconnecting().SendReconnectToGameCommand();
}

void TableAnimationsViewRummy51::OnReconnection(bool isDuringPlay)
{
    m_goingOut->OnReconnection(isDuringPlay);
}

void TableAnimationsViewRummy51::ResetTableBetweenRounds()
{
    // A call in the middle of a round changes nothing, so melds and deck stay in view.
    if (!IsRoundOver())
        return;
    m_goingOut->ClearTheMiddle();
    m_contractIndicationPanel->ShowHide(false);
    HideDeckAndPile();
    ClearExistingMelds();
    OppoHandCardsInfo::Instance()->Show(false);
}

void TableAnimationsViewRummy51::ShowRefilledStock(int cardsInStock)
{
    pileView->ClearDiscardPileExceptLastCard();
    // The pile is cut down in any case, but the count is shown only if the table agrees. With 30
    // announced and 29 already left in the table's own count, the deck keeps what it shows.
    if (m_table->cardsRemainingInDeck == cardsInStock)
        deckView->ShowCount(cardsInStock);
}

void TableAnimationsViewRummy51::PressKnockFromTutorial(const Ref<SceneObject>& button)
{
    // Raises the button's own event, so its listeners run as they do for a real click.
    button->Get<ui::Button>()->OnClick.Raise();
}

// --- the contract

int TableAnimationsViewRummy51::MissingPoints() const
{
    return m_contractIndicationPanel->MissingPoints();
}

bool TableAnimationsViewRummy51::IsContractMet() const
{
    return m_contractIndicationPanel->IsContractMet();
}

void TableAnimationsViewRummy51::ShowContractIndicationPanel()
{
    m_contractIndicationPanel->Init();
}

void TableAnimationsViewRummy51::HideContractIndicationPanel()
{
    // Before the contract is met the panel stays, as the player still needs it.
    if (IsContractMet())
        m_contractIndicationPanel->DiscardAfterContractMet();
}

}
