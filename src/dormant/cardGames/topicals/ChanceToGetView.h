#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {
class GoodsTooltipView;
}

namespace cardGames {

// Shows with an image each which kinds of prizes a chest can hold. If there are more than images, a plus
// stands for the rest. A tooltip lists them all.
class ChanceToGetView final : public Component {
    COMPONENT(ChanceToGetView)

public:
    void Init(const IMSGoodsList& goods);
    void ShowToolTip();
    void HideToolTip();
    void Reset() { Object()->SetActive(false); }

protected:
    void OnDestroyed() override;

private:
    std::vector<SpritePointer> KindsOf(const IMSGoodsList& goods) const;

    IMSGoodsList m_goods;
    Ref<GoodsTooltipView> m_tooltipView;
    std::vector<Ref<ui::Image>> m_items;
    Ref<SceneObject> m_plusButton;
    SpritePointer m_coins;
    SpritePointer m_deck;
    SpritePointer m_pack;
    SpritePointer m_friendsVoucher; // for private tables
    SpritePointer m_regularVoucher;
    SpritePointer m_inventoryItems;
    SpritePointer m_removeAds;
    SpritePointer m_lootBoxes;
};

}
