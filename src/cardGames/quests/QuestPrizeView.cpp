/*
 * Fills the views for the main and the secondary part of a prize, adds up the coins of both and
 * triggers the clip for the resulting mix. The part with goods other than coins is made the main
 * one, so the layout "coins" is left for prizes that have no other goods at all.
 */
#include "cardGames/quests/QuestPrizeView.h"

#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/motion/Animator.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuestPrizeView, m_animator, m_mainPrize, m_secondaryPrize, m_secondaryPrizeCoins)

namespace {

std::string LayoutFor(const IMSGoodsList& main, int64_t secondaryCoins, bool hasSecondaryGoods)
{
    if (!main.HasNonCoinsItems())
        return "coins";
    if (secondaryCoins > 0)
        return hasSecondaryGoods ? "item_coins_goods" : "item_coins";
    return hasSecondaryGoods ? "item_goods" : "items";
}

}

bool QuestPrizeView::Show(const IMSGoodsList& main, const IMSGoodsList& secondary, bool hasTooltips)
{
    // This swaps the parts at most once, since the new main part has other goods.
    if (!main.HasNonCoinsItems() && secondary.HasNonCoinsItems())
        return Show(secondary, main, hasTooltips); // The coins have the same place in both parts.
    const int64_t coins = main.CoinsValue() + secondary.CoinsValue();
    if (!main.HasNonCoinsItems() && coins <= 0)
        return false;
    const auto show = [hasTooltips](GoodsListView& view, const IMSGoodsList& goods, int leastColumns,
                                    int mostColumns) {
        // Seven goods in the secondary part give 5 columns and (7 + 4) / 5 = 2 rows. Two goods
        // give 3 columns and 1 row, and an empty list still gets 1 row.
        const int columns = std::clamp(int(goods.CountOfGoods()), leastColumns, mostColumns);
        view.InitGoodsListView(goods,
                               {.columns = columns,
                                .rows = std::max(1, (int(goods.CountOfGoods()) + columns - 1) / columns),
                                .tooltip = hasTooltips,
                                .priority = GoodsListType::AdditionalCoins});
    };
    show(*m_mainPrize, main, 1, 3);
    for (const auto& view : m_secondaryPrize)
        show(*view, secondary, 3, 5);
    for (const auto& text : m_secondaryPrizeCoins)
        text->SetText(wording::Coins(coins));
    // LayoutFor gets the sum of the coins, so coins in the main part alone also lead to a layout
    // with coins.
    m_animator->SetTrigger(LayoutFor(main, coins, secondary.HasNonCoinsItems()));
    return true;
}

}
