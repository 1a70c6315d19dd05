#pragma once

#include "common/comm/QueueLock.h"
#include "engine/core/Ref.h"

namespace rummy {

// What the match flow asks of the Rummy 51 table. Its animation view implements this interface. Cards are
// given as their codes, and melds by the server's ids.
class Rummy51Table {
public:
    struct TableMeld {
        std::string id; // begins with the owner's seat letter
        std::string cards;
        bool canUndo = false;
    };

    virtual ~Rummy51Table() = default;

    // --- the player's accepted moves
    // Gives the server's id to the unconfirmed meld that consists of these cards.
    virtual void UpdateMeldID(const std::string& id, const std::string& cards) = 0;
    virtual void OnMeldAddedOnTable(bool isAdded) = 0; // false takes a refused meld back
    virtual void EnableUndoBtn(bool show) = 0;
    virtual void UpdateUndoMeldViews(const std::string& id, const std::string& cards) = 0;
    virtual void CheckCardsAddedOnTable(const std::string& cards, int remainingCardsCount) = 0;
    virtual void SetSingleCardValue(const std::string& id, const std::string& cards,
                                    const std::string& cardPos) = 0;
    // Lays these melds in place of those on the table, and replaces the hand if one is given.
    virtual void RevertTableState(const std::vector<TableMeld>& melds,
                                  const std::optional<std::string>& handCards) = 0;

    // --- the player's refused moves
    virtual void RevertSwitch() = 0;
    virtual void RevertLayOff() = 0;
    virtual void ReturnLastDiscard() = 0; // from the pile into the hand
    virtual void ShowContractIndicationPanel() = 0;
    virtual void HideContractIndicationPanel() = 0;

    // --- the opponent's moves; the lock lasts until the cards have landed
    virtual void ShowOpponentMeld(const std::string& id, const std::string& cards, const QueueLock& lock) = 0;
    virtual void ShowOpponentAdd(const std::string& id, const std::string& cards, bool isLeft,
                                 const QueueLock& lock) = 0;
    // Returns false, and changes nothing, if the meld has no joker that stands for the card.
    virtual bool ShowOpponentSwitch(const std::string& id, const std::string& card, const std::string& joker,
                                    const QueueLock& lock) = 0;
    virtual void UpdateOppoCurrentCardsInfo(int cardsCount) = 0;

    virtual int MissingPoints() const = 0; // that the player has yet to lay to open

    // --- going out
    virtual void SetHuntParameter(bool isPlayerHaveFullHand, bool isOppoHaveFullHand) = 0;
    virtual void ResetHuntParameters() = 0;
    virtual bool IsHuntWorking() const = 0;
    virtual bool IsGoingOutWorking() const = 0; // the last card is shown
    virtual void CheckOPPOLastCard() = 0;
    virtual void StopDiscardHelpAnimation() = 0;
    // Counts the loser's cards, and then calls the completion, if any. A new deal or a reconnect drops both.
    virtual void EndRoundAnimation(bool isPlayerLoser, const std::string& hand,
                                   std::function<void()> onAnimationComplete) = 0;
    virtual void HideLoserHandCards() = 0;

    // --- the table as a whole
    virtual void ShowRefilledStock(int cardsInStock) = 0; // the pile keeps only its top card
    virtual void ClearExistingMelds() = 0;
    virtual void ResetTable() = 0;
    virtual void ResetTableBetweenRounds() = 0;
    virtual void OnReconnection(bool isDuringPlay) = 0;
};

}
