#pragma once

#include "rummy/rules/GinHand.h"

namespace rummy {

// Puts the player's hand in order and evaluates it. An arrangement never changes which cards the player
// holds.
class HandArranger final : public Component,
                           public SingleInstance<HandArranger, engine::InstancePolicy::FirstStays> {
    COMPONENT(HandArranger)

public:
    using Action = std::function<void()>;

    void ArrangeOptimalHand(Action arrangeDone = {});
    void ArrangeOptimalHandAnimationEvent();
    void ArrangeHandForKnock(std::function<void(const GinHand&)> arrangeDone);
    void ArrangeHandForLayoffs(Action arrangeDone);
    void ArrangeHandForLayoffsAnimationEvent();
    bool IsOptimalHand();
    static CardsList OptimalOrder(const CardsList& hand);

    // Reads the hand from the fan.
    std::vector<CardsList> GetMelds();
    // Returns the melds that go with a move; features that mark cards count those cards as used.
    std::vector<CardsList> ReportMelds();

    GinHand GetMeldsInHand(const CardsList& hand, bool updateModel);
    int GetMeldsInHand(const std::vector<Meld>& melds, int deadwood, bool updateModel); // their points

    Event<int> OnHandSorted; // the least deadwood; in Rummy 51 the points of the melds

private:
    static void ApplyOrder(const CardsList& hand, const CardsList& order, Action done, bool detectMelds);
};

}
