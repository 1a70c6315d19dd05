#pragma once

#include "common/goods/IMSGoodsList.h"

#include <span>

namespace engine::ui {
class ScrollView;
}

namespace common {

// A panel in the middle of the screen that explains each entry of a goods list except the coins.
class GoodsTooltipView final : public Component {
    COMPONENT(GoodsTooltipView)

public:
    // Shows the tooltip. Its rows follow the given order of kinds.
    void Init(const IMSGoodsList& goods, std::span<const GoodsListType> order);
    void HideToolTip() { Object()->SetActive(false); }

protected:
    void OnCreated() override;

private:
    void ResizeBG();
    void InitItems(const IMSGoodsList& goods, std::span<const GoodsListType> order);
    void OnScroll(Vector2 position);
    bool Scrolls() const;

    Ref<SceneObject> m_bg;
    TemplatePointer m_tooltipGoodsItemPrefab;
    Ref<ui::ScrollView> m_scrollRect;
    Ref<SceneObject> m_arrowUp;
    Ref<SceneObject> m_arrowDown;
    int m_rows = 0;
};

}
