#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

class GoodsListView;

// Shows a goods list in the one of five panels that suits its mix of coins and other goods. Popups embed
// the template goods/GoodsPanels, or goods/GoodsPanelsDark on dark ground, at any size.
class GoodsListPanelsView final : public Component {
    COMPONENT(GoodsListPanelsView)

public:
    // Replaces what was shown. A list `fromClient` gets a grid of a fixed size; with `dontReduceSize`
    // that has a single row.
    void SetData(const GoodsPointer& goodsList, bool showTooltip = true, bool fromClient = false,
                 bool dontReduceSize = false);
    const GoodsPointer& GoodsList() const { return m_goodsList; }
    Ref<ui::LabelBase> CoinsText() const { return m_coinsText; } // null if the panel has none

    void Clear();
    void RemoveGoods(); // hides the panels too
    void SetVisibilityLayer();

private:
    void HandlePurchaseViewItems(PanelType panelType, bool showTooltip, bool fromClient);
    void HandleGoodsView(const Ref<SceneObject>& placeholder, bool showTooltip, bool fromClient);

    bool m_showPlus = true;
    std::vector<Ref<SceneObject>> m_pluses;
    std::vector<Ref<SceneObject>> m_panel; // by PanelType
    int m_maxColsOverride = 0;             // 0 for no limit

    GoodsPointer m_goodsList;
    bool m_dontReduceSize = false;
    Ref<GoodsListView> m_goodsView;
    Ref<ui::LabelBase> m_coinsText;
};

}
