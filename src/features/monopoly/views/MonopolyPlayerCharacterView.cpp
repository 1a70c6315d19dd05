/*
 * Moves the walker over the board and rolls the die. MoveCharacter picks a walk, a slide or a
 * jump, and each of them ends in MoveTo or PutOn, which take place and size from the tile. Both
 * record the tile in m_lastTileId, from which the next walk counts.
 */
#include "features/monopoly/views/MonopolyPlayerCharacterView.h"

#include "features/framework/views/world/FeatureWorld.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyPlayerCharacterView, m_anim, m_board, m_figure, m_avatarContainer,
                   m_goodsContainer, m_goodsAnim, m_regularSingleTileWalkDuration, m_bananaWalkDuration,
                   m_waitBeforeBanana)
REGISTER_COMPONENT(MonopolyDiceRollerView, m_anim, m_die, m_faces, m_waitDurationAfterRollDiceEnded,
                   ShowValue)

// --- the walker

void MonopolyPlayerCharacterView::OnModelSet()
{
    m_controller->BaseFeature()->Host().general->InitializePlayerAvatar(m_avatarContainer);
    m_model->OnPlanChanged.Add(this, &MonopolyPlayerCharacterView::UpdateView);
    UpdateView();
}

void MonopolyPlayerCharacterView::UpdateView()
{
    PutOn(m_model->playerCurrentTile);
}

// What is farther away is smaller.
void MonopolyPlayerCharacterView::PutOn(int tileId)
{
    m_lastTileId = tileId;
    const auto tile = m_board->GetTile(tileId)->Object();
    FeatureWorld::SetPositionOf(Object(), FeatureWorld::PositionOf(tile));
    Object()->SetLocalScale(tile->LocalScale().x);
}

Task<> MonopolyPlayerCharacterView::MoveTo(int tileId, double seconds)
{
    m_lastTileId = tileId;
    const auto tile = m_board->GetTile(tileId)->Object();
    const Vector3 place = FeatureWorld::PositionOf(tile);
    // The figure is drawn looking right, so it is mirrored when the goal lies to the left.
    m_figure->SetLocalScale({place.x < FeatureWorld::PositionOf(Object()).x ? -1.F : 1.F, 1, 1});
    // Not awaited, so the size changes along with the move and over the same time.
    motion::Scale(Object(), tile->LocalScale().x, seconds);
    co_await FeatureWorld::Move(Object(), place, seconds).Ease(motion::Ease::Linear);
}

Task<> MonopolyPlayerCharacterView::MoveCharacter(int tileId, MoveType moveType)
{
    switch (moveType) {
    case MoveType::Regular:
        return Walk(tileId);
    case MoveType::Banana:
        return Slide(tileId);
    default:
        return Teleport(tileId);
    }
}

// Goes round the end of the path: with 20 tiles, a walk from 18 to 1 steps on 19, 0 and 1, and
// tells the board of a skip on 19 and 0 but not on the goal. The loop ends on equality, so tileId
// must be the index of a tile. A walk to the present tile ends at once.
Task<> MonopolyPlayerCharacterView::Walk(int tileId)
{
    // A plan that ends on the way takes its board along.
    while (m_lastTileId != tileId && !m_model->tiles.empty()) {
        m_anim->Play("walk", 0);
        co_await MoveTo((m_lastTileId + 1) % int(m_model->tiles.size()), m_regularSingleTileWalkDuration);
        PlaySound("monopoly_tile_skip");
        if (m_lastTileId != tileId)
            m_board->OnTileSkip(m_lastTileId);
    }
}

// Goes straight to the goal in one move, so the tiles between aren't skipped over one by one.
Task<> MonopolyPlayerCharacterView::Slide(int tileId)
{
    co_await Seconds(m_waitBeforeBanana);
    m_anim->Play("banana", 0);
    PlaySound("monopoly_tile_banana");
    co_await MoveTo(tileId, m_bananaWalkDuration);
}

Task<> MonopolyPlayerCharacterView::Teleport(int tileId)
{
    co_await Play(m_anim, "teleportStart");
    // The change of place falls between the two states, when the first has played out.
    PutOn(tileId);
    co_await Play(m_anim, "teleportEnd");
}

Task<> MonopolyPlayerCharacterView::OnTileGoodsReceived(TollgroveGoodsList goods)
{
    PopulateGoods(m_goodsContainer, goods, GoodsPrize::Character);
    co_await Play(m_goodsAnim, "deliver");
}

// --- the die

Task<> MonopolyDiceRollerView::RollDiceRoutine(int dice1)
{
    // Kept for ShowValue, which puts the face on the die, so it must be set before the roll
    // starts.
    m_value = dice1;
    m_anim->Object()->SetActive(true);
    co_await Play(m_anim, "roll");
    co_await Seconds(m_waitDurationAfterRollDiceEnded);
}

void MonopolyDiceRollerView::ShowValue()
{
    // Faces start at index 0, so a 6 takes index 5. The value has to lie between 1 and the number
    // of faces.
    m_die->SetSprite(m_faces[size_t(m_value - 1)]);
}

void MonopolyDiceRollerView::HideDice()
{
    m_anim->Object()->SetActive(false);
}

}
