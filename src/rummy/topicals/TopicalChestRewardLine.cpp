/*
 * Fills the prize line of a chest and replaces what an earlier call has put there, so it can run
 * at each progress update.
 */
#include "rummy/topicals/TopicalChestRewardLine.h"

#include "common/goods/GoodsListView.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(TopicalChestRewardLine, m_goodsListView, m_coinsText)

void TopicalChestRewardLine::Show(const IMSGoodsList& goods)
{
    constexpr float widthOfCell = 90;
    // The line then keeps what it showed before.
    if (goods.IsEmpty())
        return;
    const int count = goods.CountOfGoods();
    m_goodsListView->SetActive(count > 0);
    for (const auto& former : m_goodsListView->Children())
        former->Destroy();
    if (count > 0) {
        // Three goods give a width of 270, enough for one row without a wrap.
        m_goodsListView->SetSize({widthOfCell * float(count), m_goodsListView->Height()});
        GoodsListView::Make(m_goodsListView)
            ->InitGoodsListView(goods, {.columns = count, .rows = 1, .centre = true, .tooltip = true});
    }
    m_coinsText->Object()->SetActive(goods.CoinsValue() > 0);
    m_coinsText->SetText(wording::ShortCoins(goods.CoinsValue()));
}

}
