/*
 * Lets the match flow drive the table through the MatchTable interface, without knowing which
 * views carry out a request. The class has no fields of its own: state stays in the views, and the
 * methods differ in which of them they call and when. Some requests are finished when the call
 * returns, while others only start something and report back through an Action or hold a
 * QueueLock.
 */
#pragma once

#include "rummy/match/MatchTable.h"

namespace rummy {

// Passes what the match flow asks of the table on to its views. The steps of a gin round's end are in
// gin/RoundEndSteps.cpp.
class MatchTableView final : public Component, public MatchTable {
    COMPONENT(MatchTableView)

public:
    Ref<Rummy51Table> Rummy51() const override;

    void LoadWorldGraphics() override;
    void RematchRefresh() override;
    void PrepareDeal(bool isFirstRound, bool foldsMelds) override;
    void StartDeal() override;
    bool IsDealing() const override;
    void ShowPassTutorial() override;
    void ShowBanner(bool isReconnect) override;
    void HideBanner() override;

    void OpponentDrawCard(const QueueLock& lock) override;
    void OpponentPicksUpCard(const QueueLock& lock) override;
    void OpponentThrowCard(Card card, const QueueLock& lock) override;
    // Returns at once and runs `discard` 1.5 seconds later, so whatever the action captures has to
    // live until then.
    void DiscardAfterTaking(Action discard) override;
    // Returns before the draw is made, as the click on the stock follows in the next frame.
    void DrawCard() override;
    void ShowDrawnCard(Card card, Action shown) override;
    void SetPlayerPassed(bool hasPassed) override;
    void EndPass() override;
    int NumOfCardsInHand() const override;
    void LockHand() override;
    void ClearHand(bool rememberLastHand) override;
    void ClearPile() override;
    // Replaces both sets completely; cards that lay there before are not merged with the new ones.
    void ReplaceCards(const CardsList& hand, const CardsList& pile) override;
    void StartTurnTimer(bool isPlayerNext) override;
    void RefreshGlobalTimer(bool isOpponent) override;
    void PlayerFakeChat(const std::string& text) override;
    void PlayerFakeAnimation(const std::string& id) override;

    void OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                       Card discardedCard) override;
    void OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds,
                         Card discardedCard) override;
    void OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                      const std::vector<AddOperation>& adds, const QueueLock& lock) override;
    void OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                        const std::vector<AddOperation>& adds, const QueueLock& lock) override;
    bool IsInKnockAnimation() const override;
    void SetKnockAnimationShouldBeOver() override;
    void ShowRoundResult(const RoundSummary& round, Action shown, Action done) override;
    void StartCountDownToNextRound(int seconds, bool showsPanel) override;
    void AbandonAnimationSequence() override;

    // Of these two, only Freeze also locks the hand and stops the timers.
    void StopPlay() override;
    void Freeze() override;
    void HideUIElements() override;
    void StopListening() override;
    void ClearForRefresh() override;
    void RefreshViews() override;
    void ShowGameRules() override;

private:
    void RevealOpponentHand();
    Routine SnapTableBackLater();
};

}
