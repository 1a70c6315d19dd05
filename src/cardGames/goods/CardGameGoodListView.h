#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/GoodsListView.h"

namespace cardGames {

// The order in which things to wear are shown: costumes, hair, outfits, accessories, then the rest.
struct CardGamesInventoryItemComparer {
    // -1, 0 or 1
    static int32_t Compare(const MavatarItem& first, const MavatarItem& second);
};

// Shows the things to wear in that order. Those that the catalogue doesn't know are left out.
class CardGameGoodListView final : public GoodsListView {
    COMPONENT(CardGameGoodListView)

protected:
    void SortInventoryItems() override;
};

}
