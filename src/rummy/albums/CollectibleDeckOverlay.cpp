#include "rummy/albums/CollectibleDeckOverlay.h"

#include "cardGames/albums/CollectibleCardView.h"

namespace rummy {

REGISTER_COMPONENT(CollectibleDeckOverlay, m_collectibleCardView, m_header, m_animator,
                   InitCardViewForRarityMania, AnimationDone)

void CollectibleDeckOverlay::Init(int rarity, bool hasCardBoom, int rarityManiaBonus)
{
    m_header->SetText(rarity >= CollectibleCardView::firstWildCard ? "A new wild card"
                                                                   : "A new pack of cards");
    m_rarity = rarity + rarityManiaBonus;
    m_collectibleCardView->Init(rarity, hasCardBoom);
    m_animator->SetWhole("PackType", rarityManiaBonus < 1 ? 1 : 2);
}

void CollectibleDeckOverlay::InitCardViewForRarityMania()
{
    m_collectibleCardView->Init(m_rarity, false, true);
}

}
