// The functions of IMSGoodsListUtils that fill views.
#include "common/goods/IMSGoodsListUtils.h"

#include "common/base/FindDeepChild.h"
#include "common/goods/GoodsListView.h"
#include "foundation/Wording.h"

namespace common {

namespace {

using TextFormat = IMSGoodsListUtils::TextFormat;

// Lists the panels that can serve for the wanted type, best first. For a mix of coins and goods
// the other size comes next and then coins alone, while goods without coins never fall back to the
// coins panel, which would show none of them.
std::vector<PanelType> PanelsToTry(PanelType type)
{
    using enum PanelType;
    switch (type) {
    case Coins:
        return {Coins};
    case CoinsGoodsLarge:
        return {CoinsGoodsLarge, CoinsGoodsSmall, Coins};
    case CoinsGoodsSmall:
        return {CoinsGoodsSmall, CoinsGoodsLarge, Coins};
    case GoodsLarge:
        return {GoodsLarge, GoodsSmall};
    case GoodsSmall:
        return {GoodsSmall, GoodsLarge};
    }
    return {};
}

}

Ref<SceneObject> IMSGoodsListUtils::GetCorrectTransformPanel(PanelType panelType,
                                                             const Ref<SceneObject>& item)
{
    const auto panels = FindDeepChild(item, "Panels");
    if (!panels)
        return nullptr;
    // All panels are switched off even if none fits; the caller switches on the one it gets.
    for (const auto& panel : panels->Children())
        panel->SetActive(false);
    for (const PanelType type : PanelsToTry(panelType))
        if (auto panel = FindDeepChild(panels, engine::NameOf(type)))
            return panel;
    return nullptr;
}

// The panel found may be a substitute, so its own name, not the wanted type, says what it can
// show. An unknown name counts as coins only.
PanelType IMSGoodsListUtils::LayoutOf(const SceneObject& panel)
{
    return engine::FromName<PanelType>(panel.Name()).value_or(PanelType::Coins);
}

Ref<GoodsListView> IMSGoodsListUtils::PlaceGoodsView(const IMSGoodsList& goodsList,
                                                     const Ref<SceneObject>& panel)
{
    const auto placeholder = FindDeepChild(panel, "GV_Placeholder");
    if (!placeholder || !goodsList.HasNonCoinsItems())
        return nullptr;
    // Grids of an earlier call go, but the other children stay, because the name of the first one
    // gives InitGoodsListView the rows and columns.
    for (const auto& child : placeholder->Children())
        if (child->Get<GoodsListView>())
            child->Destroy();
    const auto view = GoodsListView::Make(placeholder);
    view->InitGoodsListView(goodsList, placeholder);
    return view;
}

IMSGoodsListUtils::SubPanel IMSGoodsListUtils::InitCorrectSubPanel(const IMSGoodsList& goodsList,
                                                                   const Ref<SceneObject>& panel,
                                                                   TextFormat format, bool addCoinSprite)
{
    const auto chosen = GetCorrectTransformPanel(goodsList.GetCurrentItemType(), panel);
    if (!chosen)
        return {};
    chosen->SetActive(true);
    const PanelType layout = LayoutOf(*chosen);
    if (HasCoins(layout)) {
        const int64_t coins = goodsList.CoinsValue();
        // Jackpot alone changes the text; the other formats give the same short amount.
        const std::string amount =
            format == TextFormat::Jackpot ? wording::Amount(coins) : wording::ShortAmount(coins);
        SetDeepText(chosen, {"CoinsAmount", "CoinsText"}, (addCoinSprite ? "<sprite=coin>" : "") + amount);
    }
    // A coins panel gets no grid, even as a substitute for a list that has other goods.
    return {chosen, layout == PanelType::Coins ? nullptr : PlaceGoodsView(goodsList, chosen)};
}

IMSGoodsListUtils::SubPanel IMSGoodsListUtils::InitCorrectSubPanel(const IMSGoodsList& goodsList,
                                                                   const Ref<SceneObject>& panel,
                                                                   std::string_view format)
{
    if (format == "Price")
        return InitCorrectSubPanel(goodsList, panel, TextFormat::Price, false);
    // Besides "Price", only the exact names "BuyIn" and "Balance" go without the coin sprite.
    // "Balance" with a suffix keeps it, and any other text counts as BuyIn with the sprite.
    // Jackpot can't be reached from here.
    return InitCorrectSubPanel(goodsList, panel,
                               format.starts_with("Balance") ? TextFormat::Balance : TextFormat::BuyIn,
                               format != "BuyIn" && format != "Balance");
}

std::optional<std::string> IMSGoodsListUtils::GetMatchingSpriteString(GoodsListType goodsListType)
{
    if (goodsListType == GoodsListType::CoinsGood)
        return "<sprite=coin>";
    if (goodsListType == GoodsListType::MiniGameGems)
        return "<sprite=gem>";
    return std::nullopt;
}

}
