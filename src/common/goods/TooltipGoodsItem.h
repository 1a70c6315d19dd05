#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// A row of the goods tooltip: one entry with its icon, a title and an explanation. The texts come from
// the content server.
class TooltipGoodsItem final : public Component {
    COMPONENT(TooltipGoodsItem)

public:
    void SetData(const IMSGoodsList& goods, GoodsListType type, int itemIndex);

private:
    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_subtitle;
    Ref<SceneObject> m_itemPlaceholder;
    Ref<SceneObject> m_imsLoader;
};

}
