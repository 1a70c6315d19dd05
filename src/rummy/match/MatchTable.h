#pragma once

#include "rummy/models/AddOperation.h"
#include "rummy/rules/Meld.h"

#include "common/comm/QueueLock.h"
#include "engine/scene/Instance.h"

namespace rummy {

class Rummy51Table;

// What the match flow asks of the table's screen. An instance exists only in the table's scene. A lock lasts
// until the table has shown what it is for.
class MatchTable : public SingleInstance<MatchTable> {
public:
    using Action = std::function<void()>;

    virtual ~MatchTable() = default;

    virtual Ref<Rummy51Table> Rummy51() const = 0; // null at a gin table

    // --- a new match or round
    virtual void LoadWorldGraphics() = 0;
    virtual void RematchRefresh() = 0;
    // If melds fold away first, a gin table then starts the deal by itself.
    virtual void PrepareDeal(bool isFirstRound, bool foldsMelds) = 0;
    virtual void StartDeal() = 0;
    virtual bool IsDealing() const = 0;
    virtual void ShowPassTutorial() = 0;
    virtual void ShowBanner(bool isReconnect) = 0;
    virtual void HideBanner() = 0;

    // --- moves
    virtual void OpponentDrawCard(const QueueLock& lock) = 0;
    virtual void
    OpponentPicksUpCard(const QueueLock& lock) = 0; // while the model's pile still holds the card
    virtual void OpponentThrowCard(Card card, const QueueLock& lock) = 0;
    // For an opponent who takes and discards in one move: calls back when the taken card has been shown.
    virtual void DiscardAfterTaking(Action discard) = 0;
    virtual void DrawCard() = 0; // as if the player had tapped the stock
    // For a draw that was sent before the card was known. Calls back when the card is in the hand.
    virtual void ShowDrawnCard(Card card, Action shown) = 0;
    virtual void SetPlayerPassed(bool hasPassed) = 0;
    virtual void EndPass() = 0; // of the player, for whom the server may have passed
    virtual int NumOfCardsInHand() const = 0;
    virtual void LockHand() = 0;
    virtual void ClearHand(bool rememberLastHand) = 0;
    virtual void ClearPile() = 0;
    virtual void ReplaceCards(const CardsList& hand, const CardsList& pile) = 0;
    virtual void StartTurnTimer(bool isPlayerNext) = 0;
    virtual void RefreshGlobalTimer(bool isOpponent) = 0;
    virtual void PlayerFakeChat(const std::string& text) = 0;
    virtual void PlayerFakeAnimation(const std::string& id) = 0;

    // --- the end of a gin round, step by step: a knock, the lay-offs, the result
    virtual void OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                               Card discardedCard) = 0;
    virtual void OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                                 Card discardedCard) = 0;
    virtual void OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                              const std::vector<AddOperation>& adds, const QueueLock& lock) = 0;
    virtual void OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                                const std::vector<AddOperation>& adds, const QueueLock& lock) = 0;
    virtual bool IsInKnockAnimation() const = 0;
    virtual void SetKnockAnimationShouldBeOver() = 0;
    struct RoundSummary {
        bool isWon = false;
        int points = 0; // of the winner
        int deadwood = 0;
        int opponentDeadwood = 0;
        bool isGin = false;
        bool isUndercut = false;
    };
    // Without `done`, the countdown to the next round follows.
    virtual void ShowRoundResult(const RoundSummary& round, Action shown, Action done) = 0;
    virtual void StartCountDownToNextRound(int seconds, bool showsPanel) = 0;
    virtual void AbandonAnimationSequence() = 0; // of these steps

    // --- interruptions
    virtual void StopPlay() = 0; // the opponent's animations and the player's drag
    virtual void Freeze() = 0;   // after quitting
    virtual void HideUIElements() = 0;
    virtual void StopListening() = 0; // to the table's model
    virtual void ClearForRefresh() = 0;
    virtual void RefreshViews() = 0; // from the model
    virtual void ShowGameRules() = 0;
};

}
