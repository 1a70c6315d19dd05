/*
 * Walks the character over the board, one tile at a time. For each step it picks a movement
 * component by the tile being left, waits for the movement, and then lets the board play the
 * landing. The index of the last tile links the steps, so UpdateView has to set it from the game's
 * state before the first move.
 */
#include "kits/boardKit/BaseCharacterView.h"

#include "features/framework/views/world/FeatureWorld.h"
#include "kits/boardKit/MovementHandlers.h"

namespace kits {

using features::FeatureWorld;

REGISTER_COMPONENT(BaseCharacterView, m_anim, m_board, m_avatarContainer, m_offsetFromTilePosition)

void BaseCharacterView::SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature)
{
    m_baseFeature = baseFeature;
    baseFeature->Host().general->InitializePlayerAvatar(m_avatarContainer);
}

void BaseCharacterView::UpdateView()
{
    m_lastTileIndex = CurrentTileIndex();
    m_anim->Play("idle");
    // If the tile is missing, the character stays where it is, though the index has been taken
    // over.
    if (const auto tile = m_board->TryGetTile(m_lastTileIndex))
        FeatureWorld::SetPositionOf(Object(), PositionOn(tile));
}

Vector3 BaseCharacterView::PositionOn(const Ref<BaseTileView>& tile) const
{
    return FeatureWorld::PositionOf(tile->CharacterPositionTransform()) + Vector3(m_offsetFromTilePosition);
}

Task<> BaseCharacterView::MoveTo(Vector3 position, double seconds, motion::Ease ease)
{
    co_await FeatureWorld::Move(Object(), position, seconds).Ease(ease);
}

Task<> BaseCharacterView::MoveCharacter(std::vector<int> tileIds, bool wasAwardedGoods)
{
    for (const int next : tileIds) {
        // A missing tile ends the whole walk. The character remains on the last tile that it
        // reached, and later ones in the list aren't tried.
        if (!m_board->TryGetTile(next))
            co_return;
        // The index changes only after the movement, because the handler needs both ends. From
        // tile 3, the list 4, 9 gives the moves 3 to 4 and 4 to 9.
        co_await GetMovementHandler(m_lastTileIndex, next)->HandleMovement(m_lastTileIndex, next);
        m_lastTileIndex = next;
        m_baseFeature->PlaySound("land");
        co_await m_board->OnTileLand(next, wasAwardedGoods);
    }
}

Ref<MovementHandlerBase> BaseCharacterView::GetMovementHandler(int lastTileIndex, int nextTileIndex) const
{
    // Finds the first component beside this one for that kind of movement, or null.
    const auto handlerFor = [&](std::string_view movementType) -> Ref<MovementHandlerBase> {
        for (const auto& handler : Object()->GetAll<MovementHandlerBase>())
            if (handler->MovementType() == movementType)
                return handler;
        return nullptr;
    };
    // The tile's handler can refuse the destination. A ladder's foot, for example, may be left by
    // an ordinary step; then the regular walk is used, as it is when no handler matches.
    const auto handler = handlerFor(m_board->TryGetTile(lastTileIndex)->MovementType());
    return handler && handler->ValidateMovementType(nextTileIndex) ? handler
                                                                   : handlerFor(TileTypes::regularMovement);
}

}
