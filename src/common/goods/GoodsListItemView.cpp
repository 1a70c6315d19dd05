#include "common/goods/GoodsListItemView.h"

#include "common/widgets/ItemView.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(GoodsListItemView)

void GoodsListItemView::Describe(Members<GoodsListItemView>& members)
{
    members.Field("m_holders", &GoodsListItemView::m_holders)
        .Field("m_topicalItem", &GoodsListItemView::m_topicalItem)
        .Field("m_topicalItemAmountText", &GoodsListItemView::m_topicalItemAmountText)
        .Field("m_topicalItemImage", &GoodsListItemView::m_topicalItemImage);
}

Ref<SceneObject> GoodsListItemView::HolderOf(GoodsListType type) const
{
    return size_t(type) < m_holders.size() ? m_holders[size_t(type)] : nullptr;
}

void GoodsListItemView::Init(GoodsPointer iMSGoodsList, GoodsListType goodsListType, int itemIndex,
                             bool shopdisplay, bool showCoinSprite)
{
    m_imsGoodsList = std::move(iMSGoodsList);
    m_itemIndex = itemIndex;
    m_shopDisplay = shopdisplay;
    m_showCoinSprite = showCoinSprite;
    m_rect = Object();
    for (const auto& holder : m_holders)
        holder->SetActive(false);
    switch (goodsListType) {
    case GoodsListType::Items:
        HandleItems();
        break;
    case GoodsListType::Decks:
        HandleDecks();
        break;
    case GoodsListType::TopicalPoints:
        HandleTopicalItems();
        break;
    case GoodsListType::LootBoxes:
        HandleLootBoxes();
        break;
    default:
        break;
    }
    if (const auto holder = HolderOf(goodsListType))
        holder->SetActive(true);
}

Ref<SceneObject> GoodsListItemView::FindActiveChildSize(const ItemView& itemView)
{
    for (const auto& picture :
         {itemView.shopImage, itemView.mainImageMale, itemView.mainImageFemale, itemView.mainImage})
        if (picture && picture->IsActive())
            return picture;
    return itemView.Object();
}

}
