#pragma once

#include "common/models/MAvatarModel.h"
#include "common/views/GoodsListView.h"

namespace cardGames::views {

// The order in which things to wear are shown: costumes, hair, outfits, accessories, then the rest.
struct CardGamesInventoryItemComparer {
    // -1, 0 or 1
    static int32_t Compare(const common::models::MavatarItem& first,
                           const common::models::MavatarItem& second);
};

// Shows the things to wear in that order. Those that the catalogue doesn't know are left out.
class CardGameGoodListView final : public common::views::GoodsListView {
    COMPONENT(CardGameGoodListView)

protected:
    void SortInventoryItems() override;
};

}
