/*
 * Shows a goods list by switching on one of several prepared panels, writing the coins into its
 * text and building a grid for the other goods. SetData clears the former state and stores the
 * list and a flag, which HandlePurchaseViewItems and HandleGoodsView then read to fill the panel
 * and to choose the grid. The grid works on its own copy of the list, while this view keeps the
 * shared pointer.
 */
#include "common/goods/GoodsListPanelsView.h"

#include "common/base/FindDeepChild.h"
#include "common/goods/GoodsListView.h"
#include "engine/ui/Layout.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(GoodsListPanelsView, m_showPlus, m_pluses, m_panel, m_maxColsOverride)

void GoodsListPanelsView::SetData(const GoodsPointer& goodsList, bool showTooltip, bool fromClient,
                                  bool dontReduceSize)
{
    RemoveGoods();
    m_goodsList = goodsList;
    m_dontReduceSize = dontReduceSize;
    HandlePurchaseViewItems(goodsList->GetCurrentItemType(), showTooltip, fromClient);
    for (const auto& plus : m_pluses)
        plus->SetActive(m_showPlus);
    ui::Layout::Update(*Object());
}

void GoodsListPanelsView::HandlePurchaseViewItems(PanelType panelType, bool showTooltip, bool fromClient)
{
    const auto panel = m_panel.at(size_t(panelType));
    panel->SetActive(true);
    // For a panel without coins m_coinsText stays null, as Clear has reset it.
    if (HasCoins(panelType)) {
        m_coinsText = FindDeepChild(panel, "Coins_Text")->Get<ui::LabelBase>();
        m_coinsText->SetText(wording::Coins(m_goodsList->CoinsValue()));
    }
    if (panelType != PanelType::Coins)
        HandleGoodsView(FindDeepChild(panel, "GoodsViewPlaceHolder"), showTooltip, fromClient);
}

void GoodsListPanelsView::HandleGoodsView(const Ref<SceneObject>& placeholder, bool showTooltip,
                                          bool fromClient)
{
    const int count = m_goodsList->CountOfGoods();
    const bool hasCoins = m_goodsList->CoinsValue() != 0;
    const auto capped = [this](int columns) {
        return m_maxColsOverride == 0 ? columns : std::min(columns, m_maxColsOverride);
    };

    GoodsListView::Options options{.tooltip = true};
    if (fromClient) {
        // Without an override or dontReduceSize, four goods or more get 4 columns and 2 rows, but
        // with coins 6 columns and 1 row.
        options.columns = capped(count <= 3 ? 3 : hasCoins ? 6 : 4);
        options.rows = count <= 3 || hasCoins || m_dontReduceSize ? 1 : 2;
    } else if (count <= 3) {
        options = {.columns = count, .tooltip = showTooltip, .priority = GoodsListType::AdditionalCoins};
    } else if (hasCoins) {
        options.columns = capped(count);
    } else {
        // Here the override replaces the 4 and can also widen the grid: 8 goods with an override
        // of 6 give 6 columns, whereas capped can only narrow it.
        options.columns = std::min(count, m_maxColsOverride == 0 ? 4 : m_maxColsOverride);
        options.rows = 2;
    }
    m_goodsView = GoodsListView::Make(placeholder);
    m_goodsView->InitGoodsListView(*m_goodsList, options);
}

void GoodsListPanelsView::Clear()
{
    if (m_goodsView)
        m_goodsView->Object()->Destroy();
    if (const auto text = std::exchange(m_coinsText, nullptr))
        text->SetText("");
}

void GoodsListPanelsView::RemoveGoods()
{
    Clear();
    for (const auto& panel : m_panel)
        panel->SetActive(false);
}

void GoodsListPanelsView::SetVisibilityLayer()
{
    if (m_goodsView)
        m_goodsView->SetVisibilityLayer();
}

}
