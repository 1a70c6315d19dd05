#pragma once

#include "cardGames/goods/CardGamesGoodsListItemView.h"

namespace cardGames {

// The goods that fly from where they were won, in the template "rewards/ItemComet".
class ItemCometOverlay final : public Component {
    COMPONENT(ItemCometOverlay)

public:
    Ref<CardGamesGoodsListItemView> goodView;
};

}
