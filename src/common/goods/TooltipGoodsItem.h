#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// A row of the goods tooltip: one entry with its icon, a title and an explanation. The texts come from
// the content server.
class TooltipGoodsItem final : public Component {
    COMPONENT(TooltipGoodsItem)

public:
    void SetData(const IMSGoodsList& goods, GoodsListType type, int itemIndex);
    static std::string HandleStars(int count);

private:
    void GetGoodsDataFromServer();
    void SetCorrectGoodsData();

    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_subtitle;
    Ref<SceneObject> m_itemPlaceholder;
    Ref<SceneObject> m_imsLoader;

    IMSGoodsList m_entry; // holds only the entry of this row
    GoodsListType m_goodsListType = GoodsListType::Invalid;
};

}
