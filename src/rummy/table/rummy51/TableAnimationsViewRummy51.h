#pragma once

#include "common/comm/Codec.h"
#include "rummy/match/MatchTypes.h"
#include "rummy/table/BaseTableAnimationView.h"

namespace rummy {

class ContractIndicationPanelView;
class Rummy51EntireMeldView;
class Rummy51HandView;
class Rummy51GoingOut;
class Rummy51Highlight;
class Rummy51Hints;
class Rummy51MeldManager;
class Rummy51SelectedCardController;
class RummyPlayer;
class TableContentsViewRummy51;

// The Rummy 51 table. A move of the player is shown at once and stays pending until the server answers it; a
// refusal puts its cards back. No other move begins meanwhile.
//
// The gestures are in Rummy51Gestures.cpp, and the moves of both players in Rummy51Moves.cpp. Rummy51GoingOut
// shows the end of a round.
class TableAnimationsViewRummy51 final : public BaseTableAnimationView,
                                         public SingleInstance<TableAnimationsViewRummy51> {
    COMPONENT(TableAnimationsViewRummy51)

public:
    // --- the table as a whole
    void HandleReconnect(const CardsList& cards, const CardsList& discardPile) override;
    void SendReconnect();
    void OnReconnection(bool isDuringPlay);
    void ResetTable();
    void ResetTableBetweenRounds();
    void ClearExistingMelds();
    void EnableMeldViewArea(bool enable, bool isFadeIn) override;
    void PlayStartGameTurnAnimation(Action action) override;
    void ShowRefilledStock(int cardsInStock); // the pile keeps only its top card
    void PressKnockFromTutorial(const Ref<SceneObject>& button) override;

    Event<RummyGameState> TableStateChanged;
    Event<const RummyPlayer&> PlayerInfo; // follows it, with the player to move

    // --- the contract
    bool IsContractMet() const;
    const Ref<ContractIndicationPanelView>& GetContractIndicationPanel() const
    {
        return m_contractIndicationPanel;
    }
    void ShowContractIndicationPanel();
    void HideContractIndicationPanel();

    // --- gestures
    bool WantsDrag(const ui::PointerEvent& event) const override;
    void HandlePress(const Pointer& event) override;
    void HandleDragStart(const Pointer& event) override;
    void HandleDrag(const Pointer& event) override;
    void HandleRelease(const Pointer& event) override;
    void HandleDragEnd(const Pointer& event) override;
    void StopActiveDragging(bool returnCardToPlace) override;
    void SetTapAndHoldOff() { m_tapAndHoldTimer.Stop(); } // for the press in progress
    void StopDiscardHelpAnimation();
    int MissingPoints() const; // that the player has yet to lay to open
    bool OverMeldArea(const Pointer& event) const;
    bool OverDiscardArea(const Pointer& event) const;
    std::string GetCurrentMeldOver(const Pointer& event) const; // the table's own id, or an empty one

    // --- the player's moves and the server's verdicts. Cards are given as their codes, melds by the server's
    // ids.
    using BaseTableAnimationView::ThrowCard;
    void ThrowCard(const Ref<CardView>& card, bool sendDiscardCommand, Action onLanded = {}) override;
    void ShowDrawnCard(Card card, Action shown) override;
    void SendUndoCommand();
    bool IsMovePending() const { return m_pending.has_value(); }
    // Gives the server's id to the unconfirmed meld that consists of these cards.
    void UpdateMeldID(const std::string& id, const std::string& cards);
    void OnMeldAddedOnTable(bool isAdded); // false takes a refused meld back
    void EnableUndoBtn(bool show);
    void UpdateUndoMeldViews(const std::string& id, const std::string& cards);
    void CheckCardsAddedOnTable(const std::string& cards, int remainingCardsCount);
    void SetSingleCardValue(const std::string& id, const std::string& cardPos);
    // Lays these melds in place of those on the table, and replaces the hand if one is given.
    void RevertTableState(const std::vector<TableMeld>& melds, const std::optional<std::string>& handCards);
    void RevertSwitch() { TakeBackPendingMove(); }
    void RevertLayOff() { TakeBackPendingMove(); }
    void ReturnLastDiscard(); // from the pile into the hand

    // --- the opponent's moves; the lock lasts until the cards have landed
    void ShowOpponentMeld(const std::string& id, const std::string& cards, const QueueLock& lock);
    void ShowOpponentAdd(const std::string& id, const std::string& cards, bool isLeft, const QueueLock& lock);
    // Returns false, and changes nothing, if the meld has no joker that stands for the card.
    bool ShowOpponentSwitch(const std::string& id, const std::string& card, const QueueLock& lock);
    void UpdateOppoCurrentCardsInfo(int cardsCount);

    // --- going out
    void SetHuntButton(bool show);
    void Hunt();
    bool IsHuntWorking() const { return m_huntRoutine.IsRunning(); }
    bool IsGoingOutWorking() const; // the last card is shown
    void SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand);
    void ResetHuntParameters();
    void CheckOPPOLastCard();
    // Counts the loser's cards, and then calls the completion, if any. A new deal or a reconnect drops both.
    void EndRoundAnimation(bool isPlayerLoser, const std::string& hand, Action onAnimationComplete);
    void HideLoserHandCards();

protected:
    void OnCreated() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;
    bool PlaysByItself() const override
    {
        return IsGoingOutWorking() || BaseTableAnimationView::PlaysByItself();
    }
    DragArea UpdateDragArea(const Pointer& event) override;
    bool MustWait() const override;
    bool IsTap(const ui::PointerEvent& event) const override;
    void Tap(const Pointer& event) override;
    void CancelDragOnPopupShown(bool popupShown) override;

private:
    // Cards on their way out of the hand, and the indices that they had in it.
    struct TakenCards {
        CardViews cards{};
        std::vector<int> indices{};
    };
    struct PendingMove {
        Move kind;
        TakenCards taken{};
        std::string meldId{};
        Ref<CardView> joker{}; // that a switch took, and from where
        int jokerIndex = -1;
    };

    void ResetRound();
    void EndTurn();

    bool AcceptsInput() const;
    void TapCard(bool isSecondTap);
    void TakeCardByTap();
    Routine TapAndHoldTimer();
    void SetMeldOnTapAndHold();
    void BeginHandDrag(const Pointer& event);
    void DragAndAdd(const Pointer& event, bool fromPile);
    Ref<SceneObject> CreateDraggedCardHolder();
    void EnterArea(DragArea area);
    TakenCards ReleaseDraggedCards();
    void DropInHand(TakenCards taken);
    void ShowPotentialHighlights(const CardViews& cards);
    void HideHighlights();
    Ref<Rummy51Highlight> SlotUnder(const Pointer& event) const;

    static TakenCards WithIndices(const CardViews& handCards);
    void AddMeldOnTableV2(const TakenCards& taken, const Pointer& event);
    std::string WhyNotLaid(const CardViews& cards, const std::string& meldId) const;
    void AddNewMeldOnTable(const TakenCards& taken);
    void AddToMeld(const TakenCards& taken, const Rummy51Highlight& slot);
    void BeginMove(PendingMove move, const MMessage& message);
    void Discard(const TakenCards& taken);
    void TakeBackPendingMove();
    void MoveCardsBackToHandView(const TakenCards& taken);
    void ReturnCardsToHand(CardViews spare, const CardsList& hand);
    void EndOpponentsMove(bool isShown, const QueueLock& lock);

    Routine LayMeldsOfHunt(std::vector<CardViews> melds);
    Routine ResumeHunt(); // does nothing if the hand can't be laid

    Ref<Rummy51HandView> m_hand;
    Ref<Rummy51MeldManager> m_melds;
    Ref<Rummy51SelectedCardController> m_selection;
    Ref<Rummy51Hints> m_hints;
    Ref<Rummy51GoingOut> m_goingOut;
    Ref<Rummy51EntireMeldView> m_entireMeldViewHolder;
    Ref<TableContentsViewRummy51> m_tableContentsView;
    Ref<ContractIndicationPanelView> m_contractIndicationPanel;
    Ref<SceneObject> m_btnUndo;
    Ref<SceneObject> m_meldAreaBox;
    Ref<SceneObject> m_discardBoxPosition;
    float m_tapHoldTime = 0.3F;

    bool m_hasHeld = false; // The press has done something, so its release is no tap.
    Routine m_tapAndHoldTimer;
    TakenCards m_dragged;
    double m_discardBoxOpensAt = 0;

    std::optional<PendingMove> m_pending;
    bool m_hasTableMoves = false; // in this turn, so that there is something to undo

    bool m_isHuntInterrupted = false; // by a lost connection
    Routine m_huntRoutine;
    Routine m_huntResumption;
};

}
