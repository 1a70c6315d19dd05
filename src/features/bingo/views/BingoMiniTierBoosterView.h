#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/BingoTileView.h"
#include "features/framework/views/EnterExitViews.h"

namespace features::bingo {

// A small winged card whose prize is a booster.
class BingoMiniTierBoosterView final : public BaseEnterExitAnimatedView {
    COMPONENT(BingoMiniTierBoosterView)

public:
    void SetModel(const Ref<BaseBingoController>& controller) { m_bingo = controller; }
    // Shows the mini tier at this position of the model.
    void Init(int index);
    Task<> MarkCard(std::vector<int> tileIndexes);
    Task<> Collect(TollgroveGoodsList goods);

private:
    Ref<SceneObject> m_tilesContainer;
    Ref<ui::Image> m_prize;
    TemplatePointer m_tileTemplate;

    Ref<BaseBingoController> m_bingo;
    std::vector<Ref<BingoTileView>> m_tiles;
};

class BingoMiniTierBoosterGroupView final : public BingoLoungeModuleBase {
    COMPONENT(BingoMiniTierBoosterGroupView)

public:
    // Null if the screen has no place for it.
    Ref<BingoMiniTierBoosterView> Card(int index) const
    {
        return size_t(index) < m_miniTiers.size() ? m_miniTiers[size_t(index)] : nullptr;
    }

protected:
    void OnPlanChanged() override;

private:
    std::vector<Ref<BingoMiniTierBoosterView>> m_miniTiers;
};

}
