#pragma once

#include "rummy/table/CardView.h"

namespace rummy {

// One meld that is laid open at the end of a gin round: a row of overlapping cards, from its left edge on. It
// keeps its width when cards are laid off onto it.
class MeldView final : public Component {
    COMPONENT(MeldView)

public:
    using Action = std::function<void()>;

    static constexpr float cardWidth = 152.8F;
    static constexpr float overlap = 39;
    static constexpr double liftOffTime = 0.15;
    static constexpr double landInMeldTime = 0.25;

    static float WidthFor(int cards) { return float(cards) * cardWidth - float(cards - 1) * overlap; }

    // `animDone` comes when the leftmost card has landed.
    void Init(CardViews cardsInMeld, double delay, int sortingOrder, bool oppoMeld, Action animDone);
    // `animDone` comes when the card has landed.
    Routine AddCardToMeld(Ref<CardView> card, bool attachToLeft, double delay, Action animDone);
    void Remove() { Object()->Destroy(); }
    int NumOfCardsInMeld() const { return int(m_cardViews.size()); }

    std::string meldId; // the server's

protected:
    void OnCreated() override;

private:
    Routine BuildMeld(double delay, bool oppoMeld, Action animDone);
    void MoveCard(int index, bool oppoMeld, Action landed);
    Vector3 SlotOf(int index) const;

    CardViews m_cardViews; // from left to right
};

}
