#pragma once

#include "common/comm/QueueLock.h"
#include "engine/scene/Instance.h"
#include "rummy/models/AddOperation.h"
#include "rummy/rules/Meld.h"

namespace rummy {

// What the match does with several views of its table at once. An instance exists only in the table's scene.
// The steps of a gin round's end are in gin/RoundEndSteps.cpp.
class MatchTable final : public Component, public SingleInstance<MatchTable> {
    COMPONENT(MatchTable)

public:
    using Action = std::function<void()>;

    // --- a new match or round
    void RematchRefresh();
    // If melds fold away first, a gin table then starts the deal by itself.
    void PrepareDeal(bool isFirstRound, bool foldsMelds);
    void StartDeal();
    void ShowBanner(bool isReconnect);
    void HideBanner();

    // --- the end of a gin round, step by step: a knock, the lay-offs, the result
    void OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds, Card discardedCard);
    void OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds, Card discardedCard);
    // The lock lasts until a running knock has been shown.
    void OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                      const std::vector<AddOperation>& adds, const QueueLock& lock);
    void OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                        const std::vector<AddOperation>& adds, const QueueLock& lock);
    struct RoundSummary {
        bool isWon = false;
        int points = 0; // of the winner
        int deadwood = 0;
        int opponentDeadwood = 0;
        bool isGin = false;
        bool isUndercut = false;
    };
    // Without `done`, the countdown to the next round follows.
    void ShowRoundResult(const RoundSummary& round, Action shown, Action done);

    // --- interruptions
    void StopPlay();      // the opponent's animations and the player's drag
    void Freeze();        // after quitting
    void StopListening(); // to the table's model
    void ClearForRefresh();
    void RefreshViews(); // from the model

private:
    void RevealOpponentHand();
    Routine SnapTableBackLater();
};

}
