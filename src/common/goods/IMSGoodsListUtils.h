#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

class GoodsListView;

// Helpers for showing a goods list in a reward or offer view. Such a view has a node "Panels" whose
// children are named after the values of PanelType.
class IMSGoodsListUtils {
public:
    enum class TextFormat { Balance, BuyIn, Jackpot, Contest, Price };
    struct SubPanel {
        Ref<SceneObject> panel;
        Ref<GoodsListView> goodsView;
    };

    // Merges like entries of some kinds for display. Topical points, loot boxes, crossed-out prices,
    // factors and flags are left out.
    static IMSGoodsList MinimizeGoods(const IMSGoodsList& goodsList);

    // Shows the panel that suits the list and fills in its coins and goods. Both results may be null.
    static SubPanel InitCorrectSubPanel(const IMSGoodsList& goodsList, const Ref<SceneObject>& panel,
                                        TextFormat format, bool addCoinSprite);
    // The format is "BuyIn", "Balance" or "Price". Any other adds the coin sprite.
    static SubPanel InitCorrectSubPanel(const IMSGoodsList& goodsList, const Ref<SceneObject>& panel,
                                        std::string_view format);
    // Hides all panels and returns the closest match for the type, or null.
    static Ref<SceneObject> GetCorrectTransformPanel(PanelType panelType, const Ref<SceneObject>& item);
    static PanelType LayoutOf(const SceneObject& panel);
    // Draws the goods other than coins into the panel's "GV_Placeholder", replacing an earlier grid.
    static Ref<GoodsListView> PlaceGoodsView(const IMSGoodsList& goodsList, const Ref<SceneObject>& panel);
    static std::optional<std::string> GetMatchingSpriteString(GoodsListType goodsListType);
};

}
