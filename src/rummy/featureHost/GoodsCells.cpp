/*
 * Fills a container with one cell per good, or writes the prize as text if the container is itself
 * a label. The location picks the arrangement; old cells are removed and the row is set up before
 * the size of the new cells is computed, because that size depends on the row's spacing and
 * labels. The caller's callback sees the cells before their scale and position are reset.
 */
#include "rummy/featureHost/GoodsCells.h"

#include "common/goods/GoodsListView.h"
#include "common/goods/GoodsText.h"
#include "foundation/Wording.h"

#include "engine/ui/LineGroup.h"
#include "features/framework/goods/GoodKinds.h"
#include "rummy/featureHost/GoodsConversion.h"

namespace rummy {

REGISTER_COMPONENT(GoodsCoinHolderView, m_text)

void GoodsCoinHolderView::SetCoins(int64_t coins)
{
    if (!m_text)
        return;
    m_text->Object()->SetActive(coins > 0);
    m_text->SetText(wording::ShortCoins(coins));
}

namespace {

constexpr float cellSide = 100;

struct Arrangement {
    float scale = 1; // of the cells
    Vector2 size{};  // of a row whose template gives it none; 0: the container need not be a row
    bool isMiniJackpot = false;
    bool sumsCoins = false; // into the container's GoodsCoinHolderView, if it has one
};

// The scale multiplies cellSide, so the collections get cells of 200, "Plan" 130 and other places
// 100. An unknown location gets the defaults, which impose no row and no size.
Arrangement ArrangementFor(const std::string& location, size_t goods)
{
    if (location == "TierCollection" || location == "PlanCollection")
        return {.scale = 2, .size = {800, 250}};
    if (location == "Plan")
        return {.scale = 1.3F, .sumsCoins = true};
    if (location == "MiniJackpot")
        return {.size = {goods < 4 ? 300.0F : 340.0F, 250}, .isMiniJackpot = true};
    return {};
}

void RemoveCells(SceneObject& container)
{
    // Labels and the coin holder belong to the container and are reused, so only the other
    // children go.
    for (const auto& child : container.Children())
        if (!child->Get<ui::LabelBase>() && !child->Get<GoodsCoinHolderView>())
            child->Destroy();
}

Ref<ui::HorizontalGroup> AddHorizontalLayout(SceneObject& parent)
{
    // An existing group keeps its own settings; only a newly added one is configured here.
    if (const auto group = parent.Get<ui::HorizontalGroup>())
        return group;
    const auto group = parent.Add<ui::HorizontalGroup>();
    group->SetExpands(true, false);
    group->SetAlignment(engine::text::Horizontal::Centre, engine::text::Vertical::Middle);
    return group;
}

bool SetCoinHolder(const features::TollgroveGoodsList& goods, const SceneObject& container)
{
    // The result tells the caller whether the coins have a place of their own. Entries of 500 and
    // 1500 show as 2000, and a sum of 0 hides the text but still returns true.
    const auto holder = container.GetBelow<GoodsCoinHolderView>();
    if (!holder)
        return false;
    int64_t coins = 0;
    for (const auto& entry : goods.GetGoodsOfType<features::GoodCoins>())
        coins += entry->quantity;
    holder->SetCoins(coins);
    return true;
}

// Cells that would not fit side by side into the container become smaller. Its labels keep their room.
float FittingSide(const SceneObject& container, size_t cells, float side)
{
    const auto row = container.Get<ui::HorizontalGroup>();
    const float spacing = row ? row->Spacing() : 0;
    const float taken = row ? row->PreferredSize().x : 0;
    // Each cell is reckoned with one gap. Without labels there is one gap fewer than cells, so one
    // is added: 6 cells in a width of 500 with spacing 10 get 510 / 6 - 10 = 75, and 6 * 75 + 5 *
    // 10 fills the 500. After labels the first cell needs a gap too, so nothing is added.
    const float room = container.Width() - taken + (taken > 0 ? 0 : spacing);
    return cells > 1 && room > 0 ? std::min(side, room / float(cells) - spacing) : side;
}

}

Ref<SceneObject> MakeGoodsCell(const features::GoodPointer& good, const Ref<SceneObject>& container,
                               float side)
{
    const auto cell = GoodsListView::Make(container);
    cell->Object()->SetSize({side, side});
    const bool areCoins = good->TypeCode() == features::GoodCoins::goodsCode;
    cell->InitGoodsListView(
        GetImsGoodsFromTollgrove({.goods = {good}}),
        {.priority = GoodsListType::AdditionalCoins, .visualizeCoins = areCoins, .showCoinSprite = false});
    return cell->Object();
}

void PopulateGoods(const features::TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                   const features::IGoodsGameAdapter::CellsCreated& callback, const std::string& location)
{
    // This path makes no cells and never calls the callback.
    if (const auto label = container ? container->Get<ui::LabelBase>() : nullptr) {
        const IMSGoodsList prize = GetImsGoodsFromTollgrove(goods);
        return label->SetText(
            GoodsText::OfPrize(prize, Format(label->Pattern(), wording::Amount(prize.CoinsValue()))));
    }
    const Arrangement arrangement = ArrangementFor(location, goods.goods.size());
    bool hidesCoins = false;
    if (container) {
        RemoveCells(*container);
        // SetCoinHolder must come last, as it changes the holder: an empty list or another
        // location leaves it alone.
        hidesCoins = arrangement.sumsCoins && !goods.IsEmpty() && SetCoinHolder(goods, *container);
        if (arrangement.size.x > 0) {
            // A width that the container already has wins over the arrangement's.
            if (container->Width() <= 0)
                container->SetSize(arrangement.size);
            const auto group = AddHorizontalLayout(*container);
            if (arrangement.isMiniJackpot) {
                group->SetSpacing(goods.goods.size() < 4 ? -83 : -25);
                group->SetPadding({.bottom = 69});
            }
        }
    }

    // The cells get their final size instead of a scale, because a row ignores the scale of what it arranges.
    features::TollgroveGoodsList shown = goods;
    // Only the copy loses its coins, so the callback may get fewer cells than there are goods.
    if (hidesCoins)
        shown.ClearGoodsOfType(features::GoodCoins::goodsCode);
    float side = cellSide * arrangement.scale;
    if (container)
        side = FittingSide(*container, shown.goods.size(), side);
    std::vector<Ref<SceneObject>> cells;
    for (const auto& good : shown.goods)
        cells.push_back(MakeGoodsCell(good, container, side));
    if (callback)
        callback(cells);
    for (const auto& cell : cells) {
        if (!cell)
            continue;
        cell->SetLocalScale(1);
        cell->SetLocalPosition({});
    }
    // Several cells need a row to avoid lying on top of each other, but only if the callback has
    // left them in this container and no layout arranges it yet.
    if (container && cells.size() > 1 && cells.front() && cells.front()->Parent() == container &&
        !container->Get<ui::Layout>())
        AddHorizontalLayout(*container);
}

}
