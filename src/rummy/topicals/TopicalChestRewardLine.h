#pragma once

#include "common/goods/IMSGoodsList.h"

namespace rummy {

// What is in a chest: its coins as an amount, and its other goods side by side.
class TopicalChestRewardLine final : public Component {
    COMPONENT(TopicalChestRewardLine)

public:
    void Show(const IMSGoodsList& goods);

private:
    Ref<SceneObject> m_goodsListView;
    Ref<ui::LabelBase> m_coinsText;
};

}
