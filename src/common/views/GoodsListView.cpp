/*
 * Keeps its own copy of a goods list and sorts it group by group, leaving the inventory items to a
 * derived class.
 */
#include "common/views/GoodsListView.h"

#include "engine/scene/Members.h"

namespace common::views {

using namespace common::models;

REGISTER_COMPONENT(GoodsListView)

void GoodsListView::Describe(engine::Members<GoodsListView>&) {}

void GoodsListView::SetGoods(const IMSGoodsList& goods)
{
    m_iMSGoodsList = IMSGoodsList(goods);
    SortAllGoods();
}

void GoodsListView::SortAllGoods()
{
    std::ranges::stable_sort(m_iMSGoodsList.m_packs, {}, &PackModel::Rank);
    // Greatest value first, unlike the ascending sorts beside it; equal values keep the order they
    // came in.
    std::ranges::stable_sort(m_iMSGoodsList.m_vouchers, std::greater(), &VouchersGroup::m_vouchersValue);
    std::ranges::stable_sort(m_iMSGoodsList.m_fakeGoods, {}, &FakeGoods::m_id);
    SortInventoryItems();
}

}
