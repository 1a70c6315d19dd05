#pragma once

#include "app/proving/ProvingCard.h"
#include "cardGames/cards/CardsList.h"
#include "engine/core/Event.h"
#include "engine/ui/PointerEvent.h"

namespace engine::ui {
class LabelBase;
}

namespace app::proving {

// A hand of cards on an arc, which makes room for the card that the player drags through it. The
// order of the cards is that of its children.
class CardFan final : public engine::Component,
                      public engine::ui::DragReceiver,
                      public engine::ui::ClickReceiver {
    COMPONENT(CardFan)

public:
    engine::Event<> OnTaken;    // the player begins to drag a card
    engine::Event<> OnMadeRoom; // the others have moved for it
    engine::Event<> OnOrdered;  // it lies among them again
    // Tapped twice, or dragged out of the hand. It stays unless somebody takes it.
    engine::Event<cardGames::Card> OnThrown;

    std::vector<engine::Ref<ProvingCard>> Cards() const; // the dragged one too
    int CardCount() const { return int(Cards().size()); }
    cardGames::CardsList Codes() const;
    void Take(const engine::Ref<ProvingCard>& card); // as the last one
    engine::Ref<ProvingCard> Give(cardGames::Card code);
    void Order(const cardGames::CardsList& codes);
    void Arrange();

    void OnTouched(const engine::ui::PointerEventPointer& event) override;
    void OnBeginDrag(const engine::ui::PointerEventPointer& event) override;
    void OnDrag(const engine::ui::PointerEventPointer&) override {} // it follows frame by frame
    void OnEndDrag(const engine::ui::PointerEventPointer& event) override;
    void OnPointerClick(const engine::ui::PointerEventPointer& event) override;

protected:
    void OnFrame() override;

private:
    engine::Ref<ProvingCard> Find(cardGames::Card code) const;
    Lie LieOf(int index, int count) const;

    float m_radius = 1000; // of the arc; below 0 it hangs from above
    float m_step = 2;      // degrees from card to card
    float m_scale = 1;
    float m_reach = 260; // a card further from the arc than this has left the hand
    engine::Ref<engine::SceneObject> m_cards;
    engine::Ref<engine::ui::LabelBase> m_count;
    engine::Ref<engine::SceneObject> m_above; // holds the dragged card, over all others

    engine::Ref<ProvingCard> m_touched;
    engine::Ref<ProvingCard> m_held;
    engine::ui::PointerEventPointer m_drag;
    engine::Vector2 m_grip; // from the pointer to the card
    int m_gap = 0;          // the place that is kept free for it
    bool m_away = false;    // out of the hand, which has closed behind it
};

}
