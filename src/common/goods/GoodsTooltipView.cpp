/*
 * Shows a goods list as a panel whose size depends on the number of rows. Init sets m_rows first,
 * because ResizeBG, Scrolls and OnScroll work from it, then rebuilds the rows and updates the
 * layout before it scrolls to the top. Beyond six rows the list scrolls and OnScroll switches the
 * arrows.
 */
#include "common/goods/GoodsTooltipView.h"

#include "common/goods/TooltipGoodsItem.h"
#include "engine/ui/GridGroup.h"
#include "engine/ui/ScrollView.h"

namespace common {

REGISTER_COMPONENT(GoodsTooltipView, m_bg, m_tooltipGoodsItemPrefab, m_scrollRect, m_arrowUp, m_arrowDown,
                   HideToolTip)

namespace {

constexpr int mostRowsWithoutScrolling = 6;
constexpr float scrollingInset = 100; // leaves room for the arrows
constexpr float restingInset = 40;

}

void GoodsTooltipView::OnCreated()
{
    m_scrollRect->OnScrolled.Add(this, &GoodsTooltipView::OnScroll);
}

bool GoodsTooltipView::Scrolls() const
{
    return m_rows > mostRowsWithoutScrolling;
}

void GoodsTooltipView::Init(const IMSGoodsList& goods, std::span<const GoodsListType> order)
{
    // Counts the entries of all kinds but coins, so the order must name every kind in the list:
    // one left out gets no row but still takes space.
    m_rows = goods.CountOfGoods();
    Object()->SetActive(true);
    ResizeBG();
    InitItems(goods, order);
    ui::Layout::Update(*m_bg);
    m_scrollRect->SetVerticalPosition(1);
    m_arrowUp->SetActive(false);
    m_arrowDown->SetActive(Scrolls());
}

void GoodsTooltipView::ResizeBG()
{
    if (m_rows == 1)
        m_bg->SetSize({578, 263});
    else if (m_rows > 1)
        m_bg->SetSize({1073, m_rows == 2 ? 273.F : m_rows <= 4 ? 408.F : 603.F});

    SceneObject& list = *m_scrollRect->Object();
    const float inset = Scrolls() ? scrollingInset : restingInset;
    list.SetSizeDelta({list.SizeDelta().x, -2 * inset});
    m_scrollRect->SetAxes(false, Scrolls());

    const auto content = m_scrollRect->Content();
    // Two columns, rounded up: 7 rows make 4 lines.
    const int lines = (m_rows + 1) / 2;
    const auto grid = content->Get<ui::GridGroup>();
    grid->SetColumns(m_rows == 1 ? 1 : 2);
    content->SetHeight(Scrolls() ? float(lines) * grid->Cell().y : list.Height());
    content->SetAnchoredPosition({});
}

void GoodsTooltipView::InitItems(const IMSGoodsList& goods, std::span<const GoodsListType> order)
{
    const auto container = m_scrollRect->Content();
    // The panel can be filled again, so the rows of the previous list go first.
    for (const auto& row : container->Children())
        row->Destroy();
    const auto counts = goods.GetGoodsTypeList();
    for (const GoodsListType type : order) {
        const auto count = std::ranges::find(counts, type, &std::pair<GoodsListType, int32_t>::first);
        for (int index = 0; count != counts.end() && index < count->second; ++index)
            m_tooltipGoodsItemPrefab->Make<TooltipGoodsItem>(container)->SetData(goods, type, index);
    }
}

void GoodsTooltipView::OnScroll(Vector2 position)
{
    if (!Scrolls())
        return;
    // The top is 1 and the bottom 0. Between 0.3 and 0.6 both arrows show, as at 0.5.
    m_arrowDown->SetActive(position.y > 0.3F);
    m_arrowUp->SetActive(position.y < 0.6F);
}

}
