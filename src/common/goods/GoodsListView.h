#pragma once

#include "common/goods/IMSGoodsList.h"

#include <array>

namespace common {

class GoodsTooltipView;

// Draws a goods list as a grid with one cell for each entry. It sorts and shows a copy, so the caller's
// list can still be applied as it came.
//
//     GoodsListView::Make(holder)->InitGoodsListView(goods, {.columns = 3, .tooltip = true});
class GoodsListView : public Component {
    COMPONENT(GoodsListView)

public:
    struct DisplayMode {
        bool topPackOnly = false;
        bool showIconOnly = false;
    };
    struct Options {
        int columns = 1;
        int rows = 1;
        bool centre = true; // centres the used rows, and the cells of the last row of the grid
        bool tooltip = false;
        GoodsListType priority = GoodsListType::Packs; // the kind that comes first
        bool visualizeCoins = false;                   // gives the coins a cell too
        DisplayMode displayMode{};
        bool showCoinSprite = true;
    };
    using Order = std::array<GoodsListType, size_t(GoodsListType::Invalid)>;
    static Order DefaultOrder(); // in which all screens show the kinds

    // Creates an empty grid of the parent's size.
    static Ref<GoodsListView> Make(const Ref<SceneObject>& parent);
    // Reads the grid of a placeholder from the name of its first child: "C_4X2_Goods" has 4 columns and
    // 2 rows, and is centred because it begins with "C".
    static std::optional<Options> ReadPlaceholder(const SceneObject& placeholder);

    // Entries that do not fit into the grid are left out, those of the lowest priority first.
    void InitGoodsListView(const IMSGoodsList& goods, const Options& options);
    // Takes the size and the grid from a placeholder. An active child of its "Priority" node overrides
    // the priority.
    void InitGoodsListView(const IMSGoodsList& goods, const Ref<SceneObject>& placeholder,
                           bool activeTooltip = true, GoodsListType priority = GoodsListType::Decks);
    void BuildMenuItems(bool center, bool showCoinSprite);
    void DeleteCurrGoodsList();

    void SetGoods(const IMSGoodsList& goods); // sorts the copy without drawing it
    const IMSGoodsList& Goods() const { return m_imsGoodsList; }
    void SetDisplayMode(DisplayMode mode) { m_currentDisplayMode = mode; }
    // Moves a kind to the front. The order carries over to the next initialisation.
    void OrderPriorities(GoodsListType priority);
    GoodsListType GetTypeByIndexRevamp(int index) const;
    int GetAdjustedIndexRevamp(int index) const;
    Vector2 GetAdjustedPrefabSize() const;

    void ShowToolTip();
    void HideToolTip();
    void SetVisibilityLayer(); // draws the cells above popups
    Ref<SceneObject> ItemsHolder() const { return m_itemsHolder; }

    // These show a sample list, for laying out a template.
    void BuildFakeData(bool center);
    void RebuildClickedCenter() { BuildFakeData(true); }
    void RebuildClickedFlow() { BuildFakeData(false); }

    int numRows = 1;
    int numCols = 1;

protected:
    void OnDisabled() override;
    void OnDestroyed() override;
    virtual void SortInventoryItems() {}

    IMSGoodsList m_imsGoodsList;

private:
    void SortAllGoods();
    void CountCells(const IMSGoodsList& goods);
    void PlaceTooltipMark(int cells);

    Ref<SceneObject> m_itemsHolder;
    Ref<SceneObject> m_mainRect;
    Ref<ui::Button> m_tooltipButton;
    Ref<SceneObject> m_tooltipMark;
    std::vector<TemplatePointer> m_displayItems; // the normal cell and the icon-only cell

    Ref<GoodsTooltipView> m_tooltipView;
    bool m_hasTooltip = false;
    bool m_visualizeCoins = false;
    DisplayMode m_currentDisplayMode;
    std::map<GoodsListType, int> m_cellCounts;
    Order m_prioritiesOrder = DefaultOrder();
};

}
