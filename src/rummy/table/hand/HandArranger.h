#pragma once

#include "rummy/rules/CurrentGame.h"
#include "rummy/rules/HandState.h"

namespace rummy {

// Puts the player's hand in order and evaluates it. An arrangement never changes which cards the player
// holds.
class HandArranger final : public Component,
                           public SingleInstance<HandArranger, engine::InstancePolicy::FirstStays> {
    COMPONENT(HandArranger)

public:
    using Action = std::function<void()>;

    void ArrangeOptimalHand(AceRankMeldMode aceRankMeldMode, Action arrangeDone = {});
    void ArrangeOptimalHandAnimationEvent();
    void ArrangeHandForKnock(Action arrangeDone);
    void ArrangeHandForLayoffs(Action arrangeDone);
    void ArrangeHandForLayoffsAnimationEvent();
    bool IsOptimalHand();
    static CardsList OptimalOrder(const CardsList& hand, AceRankMeldMode aceRankMeldMode = CurrentMeldMode());
    void SortClientHand(Meld::MeldType meldType);

    // Reads the hand from the fan.
    std::vector<CardsList> GetMelds();
    // Returns the melds that go with a move; features that mark cards count those cards as used.
    std::vector<CardsList> ReportMelds();

    GinHand GetMeldsInHand(const CardsList& hand, bool updateModel);
    int GetMeldsInHand(const std::vector<Meld>& melds, int deadwood, bool updateModel); // their points
    // The cards in no meld, and the one to throw if the hand holds a card to spare.
    static std::pair<CardsList, Card> GetLeftOvers(const CardsList& hand, const std::vector<Meld>& melds);
    static Card GetHighestValueCard(const CardsList& cards); // the first among equals, or none
    static AceRankMeldMode FindAceValue(const Meld& meld, int index);
    static Card GetJokerValueInMeld(const CardsList& run, int index);

    Event<int> OnHandSorted; // the deadwood; in Rummy 51 the points of the melds

private:
    static void ApplyOrder(const CardsList& hand, const CardsList& order, Action done, bool detectMelds);
};

}
