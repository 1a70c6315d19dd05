#pragma once

#include "features/framework/host/GameAdapters.h"

namespace rummy {

// Shows the sum of all coins among the goods of a prize, in place of a cell for each.
class GoodsCoinHolderView final : public Component {
    COMPONENT(GoodsCoinHolderView)

public:
    void SetCoins(int64_t coins);

private:
    Ref<ui::LabelBase> m_text;
};

// Makes a cell of the game's own goods lists for a feature's good.
Ref<SceneObject> MakeGoodsCell(const features::GoodPointer& good, const Ref<SceneObject>& container,
                               float side);

// Lays a feature's goods out in the manner of the location (docs/feature-screens.md), with a cell for each,
// and smaller where they would not fit. Cells that the container has from an earlier call are replaced; its
// labels stay. A container that is a label itself has room for the coins only, which fill its pattern; the
// goods take their place if there are none.
void PopulateGoods(const features::TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                   const features::IGoodsGameAdapter::CellsCreated& callback, const std::string& location);

}
