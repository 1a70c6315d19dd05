/*
 * Boils a list of goods down to one sprite for each kind present and shows these in a fixed row of
 * images. Init keeps the goods for the tooltip, fills the images from the front and hides those
 * left over. The tooltip is made from its template when first asked for, then reused, and
 * destroyed together with this view.
 */
#include "dormant/cardGames/topicals/ChanceToGetView.h"

#include "common/goods/GoodsListView.h"
#include "common/goods/GoodsTooltipView.h"

namespace cardGames {

REGISTER_COMPONENT(ChanceToGetView, m_items, m_plusButton, m_coins, m_deck, m_pack, m_friendsVoucher,
                   m_regularVoucher, m_inventoryItems, m_removeAds, m_lootBoxes, ShowToolTip, HideToolTip)

namespace {

constexpr float boxSize = 150;

}

// The order of the calls below is the order of the images, so the later kinds are the first to be
// left to the plus.
std::vector<SpritePointer> ChanceToGetView::KindsOf(const IMSGoodsList& goods) const
{
    std::vector<SpritePointer> kinds;
    const auto add = [&kinds](bool isThere, const SpritePointer& sprite) {
        if (isThere)
            kinds.push_back(sprite);
    };
    add(goods.CoinsValue() > 0, m_coins);
    add(!goods.decks.empty(), m_deck);
    add(!goods.packs.empty(), m_pack);
    for (const VouchersGroup& group : goods.vouchers)
        add(group.Count() > 0, group.voucherType == "P" ? m_friendsVoucher : m_regularVoucher);
    add(!goods.inventoryItems.empty(), m_inventoryItems);
    add(!goods.removeAds.empty(), m_removeAds);
    add(!goods.lootBoxes.empty(), m_lootBoxes);
    // Hearts have no sprite of their own here and use that of the loot boxes.
    add(!goods.topicalHearts.empty(), m_lootBoxes);
    return kinds;
}

void ChanceToGetView::Init(const IMSGoodsList& goods)
{
    m_goods = IMSGoodsList(goods);
    const auto kinds = KindsOf(goods);
    for (size_t i = 0; i < m_items.size(); ++i) {
        m_items[i]->Object()->SetActive(i < kinds.size());
        if (i >= kinds.size())
            continue;
        m_items[i]->SetSprite(kinds[i]);
        // The native size has to be set first, because the scaling below takes the sprite's
        // proportions from it.
        m_items[i]->SetNativeSize();
        const Vector2 size = m_items[i]->Object()->Size();
        // Scales the longer side to 150 and keeps the proportions: 300 by 200 becomes 150 by 100.
        // The 1 keeps an image without a size from causing a division by zero.
        m_items[i]->Object()->SetSize(size * (boxSize / std::max({size.x, size.y, 1.0F})));
    }
    m_plusButton->SetActive(kinds.size() > m_items.size());
    // A tooltip still open from an earlier Init would show the former goods.
    HideToolTip();
    Object()->SetActive(true);
}

void ChanceToGetView::ShowToolTip()
{
    if (!m_tooltipView)
        m_tooltipView = Template::Make<GoodsTooltipView>("goods/GoodsTooltip");
    m_goods.MergePackModelsLists();
    m_tooltipView->Init(m_goods, GoodsListView::DefaultOrder());
}

void ChanceToGetView::HideToolTip()
{
    if (m_tooltipView)
        m_tooltipView->HideToolTip();
}

void ChanceToGetView::OnDestroyed()
{
    if (m_tooltipView)
        m_tooltipView->Object()->Destroy();
}

}
