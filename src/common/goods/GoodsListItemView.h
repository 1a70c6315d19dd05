#pragma once

#include "common/goods/GoodsPanels.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine::ui {
class Image;
class LabelBase;
}

namespace common {

class ItemView;

// A cell that shows one entry of a goods list, in the holder of its kind.
class GoodsListItemView : public Component {
    COMPONENT(GoodsListItemView)

public:
    void Init(GoodsPointer iMSGoodsList, GoodsListType goodsListType, int itemIndex, bool shopdisplay,
              bool showCoinSprite);
    // The picture that is shown, or the view's own object.
    static Ref<SceneObject> FindActiveChildSize(const ItemView& itemView);

protected:
    static constexpr float PADDING_FACTOR = 0.8F; // of the cell, for every picture in it

    virtual void HandleItems() {}
    virtual void HandleDecks() {}
    virtual void HandleTopicalItems() {}
    virtual void HandleLootBoxes() {}

    Ref<SceneObject> HolderOf(GoodsListType type) const;

    GoodsPointer m_imsGoodsList;
    int m_itemIndex = 0; // among the entries of its kind
    Ref<SceneObject> m_rect;
    bool m_shopDisplay = false;
    bool m_showCoinSprite = false;
    Ref<SceneObject> m_topicalItem;
    Ref<ui::LabelBase> m_topicalItemAmountText;
    Ref<ui::Image> m_topicalItemImage;

private:
    std::vector<Ref<SceneObject>> m_holders; // by the number of the kind
};

}
