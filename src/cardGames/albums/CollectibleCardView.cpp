/*
 * Picks the sprite for a pack or a wild card from its rarity and switches the two extra marks.
 */
#include "cardGames/albums/CollectibleCardView.h"

namespace cardGames {

REGISTER_COMPONENT(CollectibleCardView)

void CollectibleCardView::Init(int rarity, bool hasCardBoom, bool hasRarityMania)
{
    const bool isWildCard = rarity >= firstWildCard;
    // Rarity 101 gives wild-4, 102 wild-5 and all above wild-6.
    Need<ui::Image>("Pack")->SetSprite(isWildCard
                                           ? Format("goods/wild-{0}", std::min(rarity - firstWildCard + 4, 6))
                                           : Format("goods/pack-{0}", std::clamp(rarity, 1, 5)));
    Need("CardBoom")->SetActive(hasCardBoom);
    Need("RarityMania")->SetActive(hasRarityMania);
}

}
