/*
 * Builds the small booster cards from the mini tiers of the progress and plays their marking and
 * collecting. On each new plan the group gives every card the controller first and then calls
 * Init, which reads it and makes the tiles anew. MarkCard and Collect work on what the last Init
 * left, and Collect passes the booster to the lounge's delivery view.
 */
#include "features/bingo/views/BingoMiniTierBoosterView.h"

#include "features/bingo/views/BingoLounge.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoMiniTierBoosterView, m_anim, m_tilesContainer, m_prize, m_tileTemplate)
REGISTER_COMPONENT(BingoMiniTierBoosterGroupView, m_miniTiers)

namespace {

constexpr double waitDurationAfterMarkingTiles = 0.5; // seconds
constexpr float tileScale = 0.64F;
constexpr Vector2 tileDistance{54, 54};

}

void BingoMiniTierBoosterView::Init(int index)
{
    for (const auto& tile : m_tiles)
        tile->Object()->Destroy();
    m_tiles.clear();
    const auto& tiers = m_bingo->Progress().miniTiers;
    const auto model = tiers.find(index);
    // A position without a mini tier hides the card, whose tiles are already gone by now.
    Object()->SetActive(model != tiers.end());
    if (model == tiers.end())
        return;

    const BingoMiniTierModel& tier = model->second;
    const int count = int(tier.numberedTiles.size());
    const CardGridLayout grid = CardGridLayout::ForTiles(count);
    for (int i = 0; i < count; ++i) {
        const auto tile = m_tileTemplate->Make(m_tilesContainer)->Need<BingoTileView>("");
        m_tiles.push_back(tile);
        tile->Object()->SetLocalScale(tileScale);
        tile->Object()->SetAnchoredPosition(grid.PositionOf(i, count, tileDistance));
        tile->Init(m_bingo, tier.numberedTiles[size_t(i)]);
        // Both lists share one index, so markedTiles has to be at least as long as numberedTiles.
        tile->SetMark(tier.markedTiles[size_t(i)]);
    }
    if (const auto sprite = m_bingo->GetBoosterSprite(BingoGoodsExtension::ResolveBooster(tier.jackpot)))
        m_prize->SetSprite(sprite);
    if (m_anim->IsRunning())
        PlayEnterAnimation();
}

Task<> BingoMiniTierBoosterView::MarkCard(std::vector<int> tileIndexes)
{
    // With 9 tiles, only 0 to 8 stay. If none is left, as on a hidden card, the caller doesn't
    // have to sit through the pause.
    std::erase_if(tileIndexes, [&](int tile) { return tile < 0 || size_t(tile) >= m_tiles.size(); });
    if (tileIndexes.empty())
        co_return;
    for (const int tile : tileIndexes)
        m_tiles[size_t(tile)]->MarkTile(BingoTileView::TileHitType::Normal);
    co_await engine::Seconds(waitDurationAfterMarkingTiles);
}

Task<> BingoMiniTierBoosterView::Collect(TollgroveGoodsList goods)
{
    // Read before the exit animation starts, so the flight begins where the prize was resting.
    const Vector3 from = m_prize->Object()->Position();
    if (m_anim->IsRunning())
        PlayExitAnimation();
    m_bingo->BaseFeature()->PlaySound("bingo_lightbulb_fly");
    // The number delivered is the quantity of the first good. Without goods the card still leaves,
    // but nothing flies.
    if (!goods.IsEmpty())
        co_await Object()->GetAbove<BingoLounge>()->delivery->DeliverBooster(
            BingoGoodsExtension::ResolveBooster(goods), int(goods.goods[0]->quantity), from);
}

void BingoMiniTierBoosterGroupView::OnPlanChanged()
{
    for (size_t i = 0; i < m_miniTiers.size(); ++i) {
        // Only stores the controller and adds no handlers, so repeating it with every plan is
        // harmless.
        m_miniTiers[i]->SetModel(m_bingo);
        m_miniTiers[i]->Init(int(i));
    }
}

}
