/*
 * Lays out the entries of a goods list in rows and columns. Both forms of InitGoodsListView end in
 * BuildMenuItems, which reads the display mode, the order of the kinds, the sorted copy of the
 * goods and the grid's size from members, so these are set first. It counts the cells of each
 * kind, and GetTypeByIndexRevamp and GetAdjustedIndexRevamp then turn a running cell index into a
 * kind and an entry. The tooltip is made at the first ShowToolTip and is no child of the grid, so
 * it is hidden and destroyed from here.
 */
#include "common/goods/GoodsListView.h"

#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListItemView.h"
#include "common/goods/GoodsTooltipView.h"
#include "common/services/ExperimentsManager.h"
#include "engine/data/Collections.h"
#include "engine/data/Numbers.h"
#include "engine/ui/Canvas.h"

namespace common {

REGISTER_COMPONENT(GoodsListView, m_itemsHolder, m_mainRect, m_tooltipButton, m_tooltipMark, m_displayItems,
                   ShowToolTip, RebuildClickedCenter, RebuildClickedFlow)

namespace {

constexpr int orderAbovePopups = 30000;
constexpr int largestGridSide = 100;
constexpr auto bestPackFirstExperiment = "15";

VouchersGroup SampleVouchers(int value, int count)
{
    VouchersGroup group;
    for (int i = 0; i < count; ++i)
        group.AddVoucher({std::to_string(value), DateTime::LocalNow(), value});
    return group;
}

}

Ref<GoodsListView> GoodsListView::Make(const Ref<SceneObject>& parent)
{
    const auto view = Template::Make<GoodsListView>("goods/GoodsList", parent);
    if (parent)
        view->Object()->SetSize(parent->Size());
    return view;
}

std::optional<GoodsListView::Options> GoodsListView::ReadPlaceholder(const SceneObject& placeholder)
{
    const auto first = placeholder.Child(0);
    if (!first || first->Name().size() < 2)
        return std::nullopt;
    // For "C_4X2_Goods" this leaves "4X2_Goods", then "4X2", and the X at position 1 parts 4 from
    // 2. Without a second underscore the whole rest is taken as the grid.
    std::string_view grid = std::string_view(first->Name()).substr(2);
    grid = grid.substr(0, grid.find('_'));
    const size_t times = grid.find('X');
    if (times == grid.npos)
        return std::nullopt;
    const auto columns = engine::data::ParseNumber<int>(grid.substr(0, times));
    const auto rows = engine::data::ParseNumber<int>(grid.substr(times + 1));
    const auto isValid = [](std::optional<int> side) {
        // Zero passes: BuildMenuItems then draws no cells, and for zero columns it logs an error.
        // The upper limit keeps the product of the sides at 10000 or less.
        return side && *side >= 0 && *side <= largestGridSide;
    };
    if (!isValid(columns) || !isValid(rows))
        return std::nullopt;
    return Options{.columns = *columns, .rows = *rows, .centre = first->Name().starts_with('C')};
}

void GoodsListView::InitGoodsListView(const IMSGoodsList& goods, const Options& options)
{
    SetDisplayMode(options.displayMode);
    OrderPriorities(options.priority);
    SetGoods(goods);
    m_visualizeCoins = options.visualizeCoins;
    m_hasTooltip = options.tooltip;
    numRows = options.rows;
    numCols = options.columns;
    // Without a tooltip the clicks go to whatever lies under the grid.
    m_tooltipButton->SetEnabled(m_hasTooltip);
    m_tooltipButton->TargetImage()->SetTakesHits(m_hasTooltip);
    BuildMenuItems(options.centre, options.showCoinSprite);
}

void GoodsListView::InitGoodsListView(const IMSGoodsList& goods, const Ref<SceneObject>& placeholder,
                                      bool activeTooltip, GoodsListType priority)
{
    auto options = ReadPlaceholder(*placeholder);
    if (options) {
        placeholder->Child(0)->SetActive(false);
    } else {
        LogWarning("The goods placeholder \"" + placeholder->Name() + "\" names no grid");
        options = Options{.columns = std::max(goods.CountOfGoods(), 1)};
    }
    options->tooltip = activeTooltip;
    options->priority = priority;
    if (const auto priorities = FindDeepChild(placeholder, "Priority")) {
        // Several children may be active; the last one with the name of a kind wins, and an
        // unknown name changes nothing.
        for (const auto& kind : priorities->Children())
            if (kind->IsActive())
                options->priority = engine::FromName<GoodsListType>(kind->Name()).value_or(options->priority);
    }
    Object()->SetSize(placeholder->Size());
    InitGoodsListView(goods, *options);
}

void GoodsListView::SetGoods(const IMSGoodsList& goods)
{
    m_imsGoodsList = IMSGoodsList(goods);
    SortAllGoods();
}

void GoodsListView::SortAllGoods()
{
    const auto experiments = ExperimentsManager::Instance();
    // Packs run from the lowest rank up unless the experiment has the value 1, and also when there
    // is no manager. With topPackOnly this decides which pack leads, since the list is cut after
    // the sort.
    if (experiments && experiments->GetValue(bestPackFirstExperiment) == 1)
        std::ranges::stable_sort(m_imsGoodsList.packs, std::greater(), &PackModel::Rank);
    else
        std::ranges::stable_sort(m_imsGoodsList.packs, {}, &PackModel::Rank);
    std::ranges::stable_sort(m_imsGoodsList.vouchers, std::greater(), &VouchersGroup::vouchersValue);
    std::ranges::stable_sort(m_imsGoodsList.fakeGoods, {}, &FakeGoods::id);
    SortInventoryItems();
}

// These kinds come first, and the others follow by their numbers.
GoodsListView::Order GoodsListView::DefaultOrder()
{
    using enum GoodsListType;
    Order order{CoinsGood, RemoveAds,     LootBoxes,     AdditionalCoins, Decks,           Packs,    Vouchers,
                Items,     TopicalHearts, TopicalPoints, MiniGameGems,    MiniGameTickets, FakeGoods};
    // FakeGoods must stay the last of the kinds written out, as the free part of the array begins
    // behind it. With each kind written once, the loop fills the array exactly, and a kind added
    // before Invalid is appended without a change here.
    auto end = std::ranges::find(order, FakeGoods) + 1;
    for (int type = 0; type < int(Invalid); ++type)
        if (std::find(order.begin(), end, GoodsListType(type)) == end)
            *end++ = GoodsListType(type);
    return order;
}

void GoodsListView::OrderPriorities(GoodsListType priority)
{
    const auto found = std::ranges::find(m_prioritiesOrder, priority);
    // Brings the found kind to the front and moves those before it back by one: C in A B C D gives
    // C A B D. A value that isn't in the order, such as Invalid, changes nothing.
    if (found != m_prioritiesOrder.end())
        std::rotate(m_prioritiesOrder.begin(), found, found + 1);
}

// --- cells

void GoodsListView::CountCells(const IMSGoodsList& goods)
{
    for (const auto& [type, count] : goods.GetGoodsTypeList())
        m_cellCounts[type] = count;
    // Coins take a single cell however many entries they have, and none unless asked for. This
    // comes after the loop to override a count set there.
    m_cellCounts[GoodsListType::CoinsGood] = m_visualizeCoins && !goods.coins.empty() ? 1 : 0;
}

GoodsListType GoodsListView::GetTypeByIndexRevamp(int index) const
{
    // With 2 packs and then 3 vouchers, index 3 falls to 1 after the packs and to -2 after the
    // vouchers, so it is a voucher. An index past all cells ends at the last kind.
    for (const GoodsListType type : m_prioritiesOrder) {
        index -= engine::data::GetOrDefault(m_cellCounts, type);
        if (index < 0)
            return type;
    }
    return m_prioritiesOrder.back();
}

// The cells of a kind are consecutive, so the remainder reaches each of its entries once.
int GoodsListView::GetAdjustedIndexRevamp(int index) const
{
    const int count = engine::data::GetOrDefault(m_cellCounts, GetTypeByIndexRevamp(index));
    // In the same example the cells 2, 3 and 4 show the entries 2, 0 and 1. The check avoids a
    // remainder by zero.
    return count > 0 ? index % count : 0;
}

// Cell templates are square, so the result is the largest square that fits into a cell.
Vector2 GoodsListView::GetAdjustedPrefabSize() const
{
    const float side = std::min(m_mainRect->Width() / float(numCols), m_mainRect->Height() / float(numRows));
    return {side, side};
}

void GoodsListView::BuildMenuItems(bool center, bool showCoinSprite)
{
    // All cells share this second copy. Cutting it down for topPackOnly leaves m_imsGoodsList
    // whole, so the tooltip still gets the full list.
    const auto goods = std::make_shared<IMSGoodsList>(m_imsGoodsList);
    if (m_currentDisplayMode.topPackOnly)
        goods->KeepFirstPackOnly();
    CountCells(*goods);
    DeleteCurrGoodsList();
    HideToolTip();

    const int capacity = numRows * numCols;
    const int cells = std::min(goods->CountOfGoods() + m_cellCounts[GoodsListType::CoinsGood], capacity);
    // The old cells are gone by now, so a grid without columns ends up empty. Going on would
    // divide by zero.
    if (numCols == 0)
        return LogError(Format("A list for {0} goods has {1} rows and no column", cells, numRows));
    if (numRows < 1)
        return;

    const Vector2 cellSize{Object()->Width() / float(numCols), Object()->Height() / float(numRows)};
    const float height = m_mainRect->Height();
    const float rowHeight = GetAdjustedPrefabSize().y;
    // Rounds up, so 5 cells in 4 columns use 2 rows. The free height is then split evenly above,
    // between and below the rows: a height of 300 with 2 rows of 100 gives gaps of 33.3.
    const int usedRows = center ? (cells + numCols - 1) / numCols : numRows;
    const float gap = (height - rowHeight * float(usedRows)) / float(usedRows + 1);
    const TemplatePointer& prefab = m_displayItems.at(m_currentDisplayMode.showIconOnly ? 1 : 0);
    for (int index = 0; index < cells; ++index) {
        const int row = index / numCols;
        // Once the last row is reached, all empty places lie in it, and half their number is the
        // shift: 7 cells in 4 columns and 2 rows move it by half a cell.
        const float shift = center && row == numRows - 1 ? float(capacity - cells) / 2 : 0;
        const auto cell = prefab->Make<GoodsListItemView>(m_itemsHolder);
        cell->Object()->SetName("Item " + std::to_string(index));
        cell->Object()->SetSize(cellSize);
        cell->Object()->SetLocalPosition(
            {(float(index % numCols) + 0.5F + shift) * cellSize.x - Object()->Width() / 2,
             (height - rowHeight) / 2 - rowHeight * float(row) - gap * float(row + 1)});
        cell->Init(goods, GetTypeByIndexRevamp(index), GetAdjustedIndexRevamp(index), true, showCoinSprite);
    }
    PlaceTooltipMark(cells);
}

void GoodsListView::DeleteCurrGoodsList()
{
    for (const auto& cell : m_itemsHolder->Children())
        cell->Destroy();
    m_tooltipMark->SetActive(false);
}

void GoodsListView::SetVisibilityLayer()
{
    auto canvas = m_itemsHolder->Get<ui::Canvas>();
    if (!canvas)
        canvas = m_itemsHolder->Add<ui::Canvas>();
    canvas->SetOverrides(true);
    canvas->SetOrder(orderAbovePopups);
}

void GoodsListView::BuildFakeData(bool center)
{
    IMSGoodsList goods;
    goods.coins = {10000};
    goods.vouchers = {SampleVouchers(1000, 2), SampleVouchers(3000, 1), SampleVouchers(4000, 1),
                      SampleVouchers(5000, 1), SampleVouchers(6000, 1)};
    goods.fakeGoods = {{"1", 2, {}, {}, {}}, {"2", 3, {}, {}, {}}, {"3", 1, {}, {}, {}}};
    // Passing the kind that is already in front keeps the order unchanged.
    InitGoodsListView(
        goods, {.columns = 4, .centre = center, .tooltip = true, .priority = m_prioritiesOrder.front()});
}

// --- tooltip

// The mark sits on the upper right corner of the first row. It would hide a small icon, which has the tooltip
// all the same.
void GoodsListView::PlaceTooltipMark(int cells)
{
    constexpr float smallestMarkedIcon = 84;
    const float side = GetAdjustedPrefabSize().x;
    if (!m_hasTooltip || cells == 0 || !m_imsGoodsList.HasNonCoinsItems() || side < smallestMarkedIcon)
        return;
    // An icon takes 0.8 of its cell, so 0.4 of the side leads from the centre to its corner.
    const float reach = side * 0.4F;
    const auto last = m_itemsHolder->Child(std::min(cells, numCols) - 1);
    m_tooltipMark->SetLocalPosition(last->LocalPosition() + Vector3(reach, reach));
    m_tooltipMark->SetActive(true);
}

void GoodsListView::ShowToolTip()
{
    if (!m_hasTooltip || !m_imsGoodsList.HasNonCoinsItems())
        return;
    // The tooltip is a root object, so that no mask or scale above the grid affects it.
    if (!m_tooltipView)
        m_tooltipView = Template::Make<GoodsTooltipView>("goods/GoodsTooltip");
    m_tooltipView->Init(m_imsGoodsList, m_prioritiesOrder);
}

void GoodsListView::HideToolTip()
{
    if (m_tooltipView)
        m_tooltipView->HideToolTip();
}

void GoodsListView::OnDisabled()
{
    HideToolTip();
}

void GoodsListView::OnDestroyed()
{
    if (m_tooltipView)
        m_tooltipView->Object()->Destroy();
}

}
