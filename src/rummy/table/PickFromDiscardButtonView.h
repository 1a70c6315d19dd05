#pragma once

#include "cardGames/cards/CardsList.h"
#include "rummy/table/CardSource.h"

namespace rummy {

// The discard pile. It holds one card object for each of its cards, and lets the open card shine while the
// player decides whether to take it.
class PickFromDiscardButtonView final : public CardSource {
    COMPONENT(PickFromDiscardButtonView)

public:
    Ref<SceneObject> PileArea() const { return Object(); }
    Ref<SceneObject> GetTopCard() const; // null when the pile is empty
    bool IsTopCardAJoker() const;
    // A player who has passed on the open card has to take the first card from the stock.
    bool IsTopCardPassedOn() const;
    bool IsAlternativeToStock() const; // for the player who has to draw

    // Flies the top card into the hand, and sends the pick-up when it lands. Returns null when it is refused.
    Ref<SceneObject> HandleClick(bool hideKnockButton);
    void ShakeCard();

    void Refresh(); // after a reconnect
    void AddShineToCard();
    void TurnOffShinyCard();
    void ClearDiscardPile();
    void ClearDiscardPileExceptLastCard();

    Ref<SceneObject> pileHolder; // its last child is the top card

protected:
    void OnCreated() override;
    void OnFrame() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;

private:
    void RefreshMarks();

    Ref<SceneObject> m_shinyCardPlaceHolder; // lies above the open card, with a copy of it
    uint32_t m_shownVersion = 0;             // of the holder's children
};

}
