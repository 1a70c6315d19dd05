#pragma once

#include "rummy/table/CardView.h"

namespace rummy {

// The cards that the player has tapped in the Rummy 51 hand. Two or more of them always form a meld, or could
// still become one.
class Rummy51SelectedCardController final : public Component,
                                            public SingleInstance<Rummy51SelectedCardController> {
    COMPONENT(Rummy51SelectedCardController)

public:
    // A card that does not fit is refused if a whole meld is selected, and otherwise replaces the selection.
    void SelectCard(const Ref<CardView>& card);
    void DeselectCards(const Ref<CardView>& card);
    void DeselectAllCards();
    // These two neither move a card nor detect melds.
    void ClearCurrSelectedCards();
    void Forget(const Ref<CardView>& card);

    static bool IsMeldOrPotentialMeld(const CardViews& cards);
    static bool IsCardsAreAMeld(const CardViews& cards);
    // What the cards would count towards the contract; "--" for jokers alone.
    static std::string ValueOf(const CardsList& cards);

    CardViews currSelected; // in the order of the hand
    Event<const CardViews&> OnCardsSelected;

private:
    bool DeselectOtherCardsIfNeededAfterSelect(const Ref<CardView>& card);
    void DeselectAllCardsExceptOne(const Ref<CardView>& keep);
    CardViews GetCurrSelectedWithoutCard(const Ref<CardView>& card) const;
    void ReorganizingCurrSelected();
    void UpdateSelectedCounterView();
};

}
