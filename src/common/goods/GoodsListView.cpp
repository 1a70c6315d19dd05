#include "common/goods/GoodsListView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(GoodsListView)

void GoodsListView::Describe(Members<GoodsListView>&) {}

void GoodsListView::SetGoods(const IMSGoodsList& goods)
{
    m_iMSGoodsList = IMSGoodsList(goods);
    SortAllGoods();
}

void GoodsListView::SortAllGoods()
{
    std::ranges::stable_sort(m_iMSGoodsList.m_packs, {}, &PackModel::Rank);
    std::ranges::stable_sort(m_iMSGoodsList.m_vouchers, std::greater(), &VouchersGroup::m_vouchersValue);
    std::ranges::stable_sort(m_iMSGoodsList.m_fakeGoods, {}, &FakeGoods::m_id);
    SortInventoryItems();
}

}
