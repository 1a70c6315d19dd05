#include "cardGames/quests/QuestPrizeView.h"

#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/motion/Animator.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuestPrizeView, m_animator, m_mainPrize, m_secondaryPrize, m_secondaryPrizeCoins)

namespace {

constexpr int mostGoods = 6;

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
    // Of several stages, one may have its coins in the main prize and another one in the secondary.
    const int64_t coins = main.CoinsValue() + secondary.CoinsValue();
    if (!main.HasNonCoinsItems() && coins <= 0)
        return false;
    m_mainPrize->InitGoodsListView(main, {.columns = std::clamp(int(main.CountOfGoods()), 1, mostGoods),
                                          .tooltip = hasTooltips,
                                          .priority = GoodsListType::AdditionalCoins});
    for (const auto& view : m_secondaryPrize)
        view->InitGoodsListView(
            secondary, {.columns = 3, .tooltip = hasTooltips, .priority = GoodsListType::AdditionalCoins});
    for (const auto& text : m_secondaryPrizeCoins)
        text->SetText(wording::Coins(coins));
    m_animator->SetTrigger(LayoutFor(main, coins, secondary.HasNonCoinsItems()));
    return true;
}

}
