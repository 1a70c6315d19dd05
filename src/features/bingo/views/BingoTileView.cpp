/*
 * Draws one tile of a card and plays what happens to it. The Set methods show a state at once,
 * while MarkTile, Magnetize and the like play the way there; things on the tile are made by Put
 * and taken away by Remove or PlayAndRemove. The number's colour depends on the mark, the bomb and
 * the crate, so changes to these lead to UpdateNumber. Init must come first, because sounds,
 * sprites and the dark colour of the number come from it.
 */
#include "features/bingo/views/BingoTileView.h"

#include "features/bingo/BaseBingoController.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoTileView, m_numberText, m_anim, m_things, m_lightNumber, m_crateTemplate,
                   m_magnetTemplate, m_bombTemplate, m_iceTemplate, m_starTemplate, PlaySound)

namespace {

constexpr double waitBetweenBombToPattern = 0.2;
constexpr double waitBeforeRemovingStar = 0.5;
// Selection, charge, blast and impact share this layer, where the latest replaces the one before.
// Mark states play on layer 0 and aren't disturbed.
constexpr int selectionLayer = 1;

}

void BingoTileView::Init(const Ref<BaseBingoController>& controller, int number)
{
    m_bingo = controller;
    // The dark colour is whatever the label has now, so this must run before UpdateNumber can turn
    // it light.
    m_darkNumber = m_numberText->GetColour();
    m_numberText->SetText(std::to_string(number));
}

void BingoTileView::PlaySound(std::string sound)
{
    m_bingo->BaseFeature()->PlaySound(sound);
}

// --- what lies on it

BingoTileView::Thing BingoTileView::Put(Thing& thing, const TemplatePointer& view, const char* state)
{
    // A thing that is already there is reused and only changes its state, so setting it twice
    // doesn't stack two views.
    if (!thing)
        thing = view->Make(m_things)->Need<motion::Animator>("");
    thing->Play(state, 0);
    UpdateNumber();
    return thing;
}

void BingoTileView::Remove(Thing& thing)
{
    if (thing)
        thing->Object()->Destroy();
    UpdateNumber();
}

// The thing is passed by reference across a wait, so it must be a member of the tile and not a
// local of the caller.
Task<> BingoTileView::PlayAndRemove(Thing& thing, const char* state)
{
    if (thing)
        co_await PlayState(thing, state);
    Remove(thing);
}

void BingoTileView::UpdateNumber()
{
    m_numberText->SetColour(m_isMarked || m_bomb || m_crate ? m_lightNumber : m_darkNumber);
}

// Shows the mark without its entrance and, unlike MarkTile, leaves the things on the tile alone.
void BingoTileView::SetMark(bool isMarked)
{
    m_isMarked = isMarked;
    m_anim->Play(isMarked ? "mark_idle" : "unmarked", 0);
    UpdateNumber();
}

void BingoTileView::SetCrateGoods(const TollgroveGoodsList& goods)
{
    const auto sprite = m_bingo->GetSprite(BingoGoodsExtension::ResolveGoodsAssetKey(goods));
    // Goods without a sprite put no crate, and neither does a tile that is marked.
    if (sprite && !m_isMarked)
        Put(m_crate, m_crateTemplate, "goods_idle")->Need<ui::Image>("Goods")->SetSprite(sprite);
}

void BingoTileView::SetNewCrateGoods(const TollgroveGoodsList& goods)
{
    SetCrateGoods(goods);
    // SetCrateGoods may have put nothing. If there is a crate, the entrance replaces the idle
    // state just set.
    if (m_crate)
        m_crate->Play("goods_enter", 0);
}

void BingoTileView::SetMagnet(Colour colour)
{
    const auto magnet = Put(m_magnet, m_magnetTemplate, "magnet_idle");
    for (const char* part : {"Rim", "Magnet/Body"})
        magnet->Need<ui::Image>(part)->SetColour(colour);
}

void BingoTileView::SetBomb(int id)
{
    const auto image = Put(m_bomb, m_bombTemplate, "bomb_enter")->Need<ui::Image>("Bomb");
    // Without a sprite for the id, the bomb keeps the image it has.
    if (const auto sprite = m_bingo->GetBombSprite(id))
        image->SetSprite(sprite);
}

void BingoTileView::SetIce()
{
    Put(m_ice, m_iceTemplate, "ice_idle");
}

void BingoTileView::SetStar()
{
    Put(m_star, m_starTemplate, "star_idle");
}

// --- what happens to it

Task<> BingoTileView::MarkTile(TileHitType hitType)
{
    // The mark is set before the first wait, so a second hit returns at once and IsMarked is true
    // while the animation still runs.
    if (std::exchange(m_isMarked, true))
        co_return;
    if (hitType == TileHitType::BombPattern)
        co_await engine::Seconds(waitBetweenBombToPattern);
    // This has to come before the loop, which removes the magnet without any animation.
    if (hitType == TileHitType::Magnet)
        co_await PlayAndRemove(m_magnet, "magnet_to_mark");
    for (Thing* thing : {&m_magnet, &m_ice})
        Remove(*thing);
    m_anim->Play("mark_enter", 0);
    // Not awaited: the crate opens while the mark and the bomb play.
    if (m_crate)
        PlayAndRemove(m_crate, "goods_open");
    // A tile in a bomb's pattern usually has no bomb of its own, so one is made just to play the
    // blast there.
    if (hitType == TileHitType::BombPattern && !m_bomb)
        Put(m_bomb, m_bombTemplate, "bomb_pattern");
    if (m_bomb)
        co_await PlayAndRemove(m_bomb, hitType == TileHitType::Bomb ? "bomb_explode" : "bomb_pattern");
    UpdateNumber();
}

void BingoTileView::BreakIce()
{
    PlayAndRemove(m_ice, "ice_crack");
}

Task<> BingoTileView::MeltIce()
{
    return PlayAndRemove(m_ice, "ice_melt");
}

Task<> BingoTileView::Magnetize(Colour colour)
{
    Highlight(false);
    // The magnet needs to exist and have its colour before its entrance plays.
    SetMagnet(colour);
    co_await PlayState(m_magnet, "magnet_enter");
    m_anim->Play("impact", selectionLayer);
}

void BingoTileView::PulseMagnet()
{
    if (m_magnet)
        m_magnet->Play("magnet_check", 0);
}

void BingoTileView::StartBingoAnimation()
{
    m_anim->Play("mark_bingo", 0);
    // Not awaited, so the star leaves on its own half a second later, while the line is
    // celebrated.
    if (m_star)
        RemoveStar();
}

Task<> BingoTileView::RemoveStar()
{
    co_await engine::Seconds(waitBeforeRemovingStar);
    m_bingo->BaseFeature()->PlaySound("bingo_plus_bingo");
    co_await PlayAndRemove(m_star, "star_exit");
}

Task<> BingoTileView::Charge()
{
    return PlayState(m_anim, "tile_charge", selectionLayer);
}

void BingoTileView::StartBlastAnimation()
{
    m_anim->Play("blast", selectionLayer);
}

void BingoTileView::SetSelectable(bool isSelectable)
{
    m_anim->Play(isSelectable ? "readyForSelection" : "idle", selectionLayer);
}

void BingoTileView::Highlight(bool isChosen)
{
    m_anim->Play(isChosen ? "highlight" : "idle", selectionLayer);
}

}
