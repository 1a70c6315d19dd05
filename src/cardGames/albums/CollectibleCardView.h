#pragma once

namespace cardGames {

// The icon of an album pack or of a wild card.
class CollectibleCardView final : public Component {
    COMPONENT(CollectibleCardView)

public:
    // In a match and on its table, rarities above 100 are wild cards.
    static constexpr int firstWildCard = 101;

    void Init(int rarity, bool hasCardBoom = false, bool hasRarityMania = false);
};

}
