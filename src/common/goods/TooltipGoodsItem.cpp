/*
 * Fills one tooltip row in two stages: the loader shows while GoodsText looks up the wording, then
 * the callback draws the icon and sets the labels.
 */
#include "common/goods/TooltipGoodsItem.h"

#include "common/goods/GoodsListView.h"
#include "common/goods/GoodsText.h"

namespace common {

REGISTER_COMPONENT(TooltipGoodsItem, m_title, m_subtitle, m_itemPlaceholder, m_imsLoader)

void TooltipGoodsItem::SetData(const IMSGoodsList& goods, GoodsListType type, int itemIndex)
{
    const IMSGoodsList entry = goods.Entry(type, itemIndex);
    m_imsLoader->SetActive(true);
    // The entry is captured by value so that the callback does not depend on this call's locals.
    // Without a text the icon is still drawn.
    const auto show = [this, entry](const std::optional<GoodsText>& text) {
        m_imsLoader->SetActive(false);
        GoodsListView::Make(m_itemPlaceholder)
            ->InitGoodsListView(entry, {.priority = GoodsListType::AdditionalCoins});
        if (!text)
            return;
        m_title->SetText(text->name);
        m_subtitle->SetText(text->explanation);
    };
    GoodsText::Find(entry, type, this, show);
}

}
