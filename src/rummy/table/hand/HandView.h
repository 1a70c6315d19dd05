#pragma once

#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

// The hand at the gin table. It has slots for the hand between turns and for one card more.
//
// Only cards that stand together count as melds. So a drawn card joins its partners, and the fan keeps all
// melds together until the player gives the cards an order that leaves more deadwood, and again after the
// next sort.
class HandView final : public BaseHandView, public SingleInstance<HandView> {
    COMPONENT(HandView)

public:
    void SetDefaultHandSize() override;
    void SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone) override;
    void KeepMeldsTogether(const Ref<SceneObject>& drawnCard = nullptr) override;
    void OnCardMovedByPlayer();

protected:
    CardsList OrderForRebuilding(const CardsList& hand) const override;

private:
    bool m_keepsPlayersOrder = false;
};

}
