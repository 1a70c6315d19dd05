#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/GoodsListView.h"

namespace cardGames {

// The display order of wearable items: costumes, hair, outfits, accessories, then the rest.
struct CardGamesInventoryItemComparer {
    // -1, 0 or 1
    static int32_t Compare(const MavatarItem& first, const MavatarItem& second);
};

// Shows wearable items in that order. Those that are not in the catalogue are left out, unless they
// may still be on their way.
class CardGameGoodListView final : public GoodsListView {
    COMPONENT(CardGameGoodListView)

protected:
    void SortInventoryItems() override;
};

}
