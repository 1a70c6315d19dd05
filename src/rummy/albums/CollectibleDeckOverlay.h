#pragma once

#include "cardGames/popups/OverlayBase.h"

namespace cardGames {
class CollectibleCardView;
}

namespace rummy {

// Shows at the table that the match has brought an album pack. The game goes on beneath it.
class CollectibleDeckOverlay final : public OverlayBase {
    COMPONENT(CollectibleDeckOverlay)

public:
    void Init(int rarity, bool hasCardBoom, int rarityManiaBonus);
    // The clip calls these.
    void InitCardViewForRarityMania();
    void AnimationDone() { HideThis(); }

private:
    Ref<CollectibleCardView> m_collectibleCardView;
    Ref<ui::LabelBase> m_header;
    Ref<motion::Animator> m_animator;
    int m_rarity = 0; // with the bonus
};

}
