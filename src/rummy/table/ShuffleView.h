#pragma once

#include "common/comm/QueueLock.h"
#include "rummy/table/CardView.h"

namespace rummy {

class BaseTableAnimationView;
class PlayerStartOppoStart;

// Plays the shuffle, the deal and the opponent's moves. Its clip keeps the time and reports the moments that
// the match waits for. The flights are tweens, because their ends depend on the shape of the window.
class ShuffleView final : public Component {
    COMPONENT(ShuffleView)

public:
    void PlayDealAnimation();
    void HideDeckGraphics();

    // The first three do nothing during a reconnect. Their locks last until the card has arrived.
    void OpponentDrawCard(const QueueLock& lock);
    void OpponentPickupCard(Card topPileCard, const QueueLock& lock);
    void OpponentDiscard(Card discardedCard, const QueueLock& lock);

    // For an opponent who takes and discards in one move: calls back when the taken card has been shown. The
    // player is kept off the piles meanwhile.
    Routine DiscardAfterTaking(std::function<void()> discard);
    void ResetDiscardAnimationFlag() { inOpponentDiscardAnimation = false; }
    bool IsOpponentDiscarding() const
    {
        return inOpponentDiscardAnimation || inForcedOpponentDiscardAnimation;
    }
    void StopAnimation(); // and the round's banner
    void TurnOffAllAnimations();

    const Ref<CardView>& OppoPickupCard() const { return m_oppoPickupCard; }

    std::function<void()> cardDealtPlayback; // hands the next card to the player
    bool inOpponentDiscardAnimation = false;
    bool inForcedOpponentDiscardAnimation = false;
    bool inDealAnimation = false;

protected:
    void OnCreated() override;

private:
    // The clip calls these.
    void PlayShuffleSound();
    void SwitchInDealDeck();
    void OnShuffleEnd();
    void CardDealtCallback();
    void DealToOpponent();
    void OpenCardSwitcharoo();
    void OnOpenCardDone();
    void OnDealEnd();
    void DoSwitcharoo();
    void OnOpponentDiscard();
    void OnOpponentAnimationDone();

    // Play begins when both the banner and the deal are over.
    void ShowRoundAnimation();
    void OnRoundOpeningStepDone();
    void RoundAnimationEnd();

    Ref<BaseTableAnimationView> Table() const;
    bool RefuseToDealIntoAHand();
    void FlyToOpponent(const Ref<SceneObject>& from, Card openCard, double seconds);
    void AddOpponentCards(int count);

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_shuffleObject;
    Ref<SceneObject> m_dealObject;  // holds the cards on their way to the opponent
    Ref<CardView> m_dealDeckCard;   // the first open card
    Ref<CardView> m_oppoPickupCard; // the opponent's discard
    Ref<PlayerStartOppoStart> m_roundBanner;
    int m_roundOpeningSteps = 0; // the banner and the deal, while they run
    int m_numOfCardsToDeal = 0;
    int m_numOfCardsDealt = 0;
    QueueLock m_move; // of the opponent, while it is shown
};

}
