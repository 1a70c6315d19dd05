#pragma once

#include "common/models/IMSGoodsList.h"
#include "common/views/GoodsPanels.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine::ui {
class Image;
class LabelBase;
}

namespace common::views {

class ItemView;

// A cell that shows one entry of a goods list, in the holder of its kind.
class GoodsListItemView : public engine::Component {
    COMPONENT(GoodsListItemView)

public:
    using GoodsListType = models::GoodsListType;

    void Init(GoodsPointer iMSGoodsList, GoodsListType goodsListType, int itemIndex, bool shopdisplay,
              bool showCoinSprite);
    // The picture that is shown, or the view's own object.
    static engine::Ref<engine::SceneObject> FindActiveChildSize(const ItemView& itemView);

protected:
    static constexpr float PADDING_FACTOR = 0.8F; // of the cell, for every picture in it

    virtual void HandleItems() {}
    virtual void HandleDecks() {}
    virtual void HandleTopicalItems() {}
    virtual void HandleLootBoxes() {}

    engine::Ref<engine::SceneObject> HolderOf(GoodsListType type) const;

    GoodsPointer m_imsGoodsList;
    int m_itemIndex = 0; // among the entries of its kind
    engine::Ref<engine::SceneObject> m_rect;
    bool m_shopDisplay = false;
    bool m_showCoinSprite = false;
    engine::Ref<engine::SceneObject> m_topicalItem;
    engine::Ref<engine::ui::LabelBase> m_topicalItemAmountText;
    engine::Ref<engine::ui::Image> m_topicalItemImage;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_holders; // by the number of the kind
};

}
