/*
 * Draws the model's tiles and animates them as the character passes and lands. UpdateView redraws
 * the whole board when the plan changes, pairing the child at each index with the model's tile of
 * the same index. During a walk OnTileSkip remembers a GO that was passed, and OnTileLand settles
 * it and tells the controller, so the landing must come after the skips.
 */
#include "features/monopoly/views/MonopolyBoardView.h"

#include "engine/data/Collections.h"
#include "features/framework/content/FeatureImages.h"
#include "features/framework/goods/GoodKinds.h"

namespace features::monopoly {

using engine::data::GetOrDefault;

REGISTER_COMPONENT(MonopolyTileView, m_anim, m_stone, m_thing, m_goods, m_cell)
REGISTER_COMPONENT(MonopolyBoardView, m_ground, m_stones, m_things, m_goods, m_coins, m_plainStone, m_pen,
                   m_waitBeforeDoubleEffect, m_waitBetweenDoubleEffect)

namespace {

constexpr int deliveryLayer = 2; // of a tile's animator

}

// --- a tile

void MonopolyTileView::Show(const SpritePointer& stone, const SpritePointer& thing,
                            const SpritePointer& goods)
{
    m_stone->SetSprite(stone);
    m_stone->SetNativeSize();
    // Without a sprite the object is hidden, so a tile that is redrawn doesn't keep the picture of
    // its former type.
    m_thing->Object()->SetActive(thing != nullptr);
    if (thing) {
        m_thing->SetSprite(thing);
        m_thing->SetNativeSize();
    }
    m_goods->Object()->SetActive(goods != nullptr);
    if (goods)
        m_goods->SetSprite(goods);
}

void MonopolyTileView::Pass()
{
    m_anim->Play("passed", 0);
}

Task<> MonopolyTileView::Land()
{
    co_await MonopolyPart::Play(m_anim, "land");
}

void MonopolyTileView::SetAwaitsDelivery(bool awaits)
{
    m_anim->Play(awaits ? "go await delivery" : "go off", deliveryLayer);
}

void MonopolyTileView::SetDoubled(bool isDoubled)
{
    m_anim->SetFlag("double", isDoubled);
}

// --- the board

void MonopolyBoardView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyBoardView::UpdateView);
    m_controller->OnDoublePrizeStart.Add(this, &MonopolyBoardView::ActivateDoubleHighlight);
    m_controller->doublePrizeTimer.OnPlanTimerEnd.Add(this, [this] { SetDoubled(false); });
    // The model may have been filled before this view subscribed, so the first drawing can't wait
    // for the event.
    UpdateView();
}

void MonopolyBoardView::UpdateView()
{
    // Each image passes its present sprite as the fallback, and so keeps it where the skin has
    // none for the tier.
    for (const auto& image : m_ground->GetAllBelow<ui::Image>())
        image->SetSprite(
            m_controller->GetSpriteByTier("background_{0}", m_model->currentTier, image->Sprite()));
    for (int i = 0; i < Object()->ChildCount(); ++i) {
        const MonopolyTile& tile = m_model->Tile(i);
        const std::string type = engine::NameOf(tile.type);
        std::string nameInSkin = type; // such as "attackBoss"
        nameInSkin.front() = char(std::tolower(type.front()));
        const SpritePointer goods = GoodsOn(tile);
        GetTile(i)->Show(GetOrDefault(m_stones, type, m_plainStone),
                         m_controller->GetSprite(nameInSkin, GetOrDefault(m_things, type)), goods);
        // The cell stands in for goods that have no picture. Other tiles pass an empty list.
        TollgroveGoodsList inCell;
        if (tile.type == TileType::RealGood && !goods)
            inCell.AddGood(tile.goods.goods.front());
        m_controller->BaseFeature()->FillRow(GetTile(i)->Cell(), inCell);
    }
    // Comes after the loop, because Show would otherwise replace the skin's stones with the
    // shipped ones.
    if (const auto& skin = m_controller->BaseFeature()->skin)
        PopulateDynamicImages(Object(), skin); // with its stones
    SetDoubled(m_model->IsDoublePrizeActive());
    m_pen->Play(m_model->IsInPrison() ? "idleIn" : "idleOut");
}

// The pile is as high as the coins are many, compared with the other tiles.
SpritePointer MonopolyBoardView::GoodsOn(const MonopolyTile& tile) const
{
    if (tile.type != TileType::RealGood)
        return nullptr;
    const int64_t coins = GetGoodsCoinsValue(tile.goods);
    const std::string name = tile.goods.goods.front()->GoodName();
    if (coins <= 0)
        return m_controller->GetSprite(name, GetOrDefault(m_goods, name));
    // Starting from this tile's coins keeps the divisor above 0 and the index in range. With 5
    // pictures, 300 coins against a highest value of 1000 give 300 * 4 / 1000 = 1, and the richest
    // tile gets 4.
    int64_t most = coins;
    for (const MonopolyTile& other : m_model->tiles)
        most = std::max(most, GetGoodsCoinsValue(other.goods));
    return m_controller->GetSprite(name, m_coins[size_t(coins * (std::ssize(m_coins) - 1) / most)]);
}

Ref<MonopolyTileView> MonopolyBoardView::GetTile(int tileId) const
{
    // Clamps as the model's Tile does, and needs at least one child.
    return Object()->Child(std::clamp(tileId, 0, Object()->ChildCount() - 1))->Get<MonopolyTileView>();
}

void MonopolyBoardView::OnTileSkip(int tileId)
{
    const auto tile = GetTile(tileId);
    tile->Pass();
    if (m_model->Tile(tileId).type != TileType::Go)
        return;
    tile->SetAwaitsDelivery(true);
    m_passedGo = tile;
}

Task<> MonopolyBoardView::OnTileLand(int tileId)
{
    co_await GetTile(tileId)->Land();
    // Taking and clearing the tile at once keeps the next landing from reporting the same GO
    // again. Passing GO raises the event with false, and stopping there with true.
    const auto passedGo = std::exchange(m_passedGo, nullptr);
    if (passedGo)
        passedGo->SetAwaitsDelivery(false);
    const bool isGo = m_model->Tile(tileId).type == TileType::Go;
    if (isGo || passedGo)
        m_controller->OnGoReached.Raise(isGo);
}

// The light runs once around the green.
Task<> MonopolyBoardView::ActivateDoubleHighlight()
{
    // Lights the tiles one by one, whereas SetDoubled switches them all together when the board is
    // redrawn or the time ends.
    co_await Seconds(m_waitBeforeDoubleEffect);
    for (int i = 0; i < Object()->ChildCount(); ++i) {
        GetTile(i)->SetDoubled(true);
        PlaySound("monopoly_double_tile");
        co_await Seconds(m_waitBetweenDoubleEffect);
    }
}

void MonopolyBoardView::SetDoubled(bool isDoubled)
{
    for (int i = 0; i < Object()->ChildCount(); ++i)
        GetTile(i)->SetDoubled(isDoubled);
}

}
