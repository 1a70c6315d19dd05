/*
 * Moves the character between two tiles, with one handler for each type of movement. Each
 * HandleMovement starts the matching animation and sound, awaits the moves one after another and
 * ends with the character on the next tile. Ladders and snakes share one sequence and differ only
 * in the ends they give it, and both kinds of teleport share another in the same way.
 */
#include "kits/boardKit/MovementHandlers.h"

#include "features/framework/views/AnimatorExtensions.h"
#include "features/framework/views/world/FeatureWorld.h"

namespace kits {

using features::AnimatorExtensions;
using features::FeatureWorld;

REGISTER_COMPONENT(MovementHandlerRegular, m_regularSingleTileWalkDuration, m_walkEase)
REGISTER_COMPONENT(MovementHandlerBanana, m_waitBeforeBanana, m_bananaWalkDuration, m_bananaEase)
REGISTER_COMPONENT(MovementHandlerBooster, m_delayBeforeActivatingJumpAfterTileAnimationStarted, m_speed,
                   m_climbEase)
REGISTER_COMPONENT(MovementHandlerLadder, m_moveToStartPositionDuration, m_moveToEndPositionDuration, m_speed,
                   m_startEase, m_climbEase, m_endEase)
REGISTER_COMPONENT(MovementHandlerSnake)
REGISTER_COMPONENT(MovementHandlerTeleport, m_waitBeforeCharacterStartTeleport,
                   m_waitBeforeCharacterEndTeleport)
REGISTER_COMPONENT(MovementHandlerOneWayTeleport)

Task<> MovementHandlerBase::Climb(Vector3 position, double speed, motion::Ease ease)
{
    // Turns a speed into a duration: 300 units at a speed of 100 take 3 seconds. The distance
    // counts from where the character is now, so an earlier move must have ended. The speed must
    // not be zero.
    const float distance = (position - FeatureWorld::PositionOf(Object())).Length();
    return Character()->MoveTo(position, distance / speed, ease);
}

Task<> MovementHandlerRegular::HandleMovement(int lastTileIndex, int nextTileIndex)
{
    const auto character = Character();
    const auto board = character->Board();
    // The next index must be that of a tile on the board, or the walk would not end. From 40 to 1
    // on a board of 42 it goes over 41 and 0; equal indices mean no walk at all.
    for (int tile = lastTileIndex; tile != nextTileIndex;) {
        tile = (tile + 1) % board->TilesAmount();
        character->Anim()->Play("walk", 0);
        co_await character->MoveTo(character->PositionOn(Tile(tile)), m_regularSingleTileWalkDuration,
                                   m_walkEase);
        // The last tile is landed on, not passed, so it gets neither the sound nor the call below.
        if (tile == nextTileIndex)
            co_return;
        character->PlayTilePassedSound();
        board->OnTilePassed(tile);
    }
}

// The tile left behind is not needed, as the slide starts where the character stands. It takes the
// same time over any distance.
Task<> MovementHandlerBanana::HandleMovement(int, int nextTileIndex)
{
    const auto character = Character();
    co_await Seconds(m_waitBeforeBanana);
    character->Anim()->Play("banana", 0);
    character->PlayMovementSound(MovementType());
    co_await character->MoveTo(character->PositionOn(Tile(nextTileIndex)), m_bananaWalkDuration,
                               m_bananaEase);
}

Task<> MovementHandlerBooster::HandleMovement(int lastTileIndex, int nextTileIndex)
{
    const auto character = Character();
    // Not awaited: the tile's animation runs on while the character waits for its moment to jump.
    Tile(lastTileIndex)->PlayTileGoodsAnimation(true);
    co_await Seconds(m_delayBeforeActivatingJumpAfterTileAnimationStarted);
    character->Anim()->SetFlag("booster", true);
    character->PlayMovementSound(MovementType());
    co_await Climb(character->PositionOn(Tile(nextTileIndex)), m_speed, m_climbEase);
    // The flag holds for the whole flight, whose length depends on the distance.
    character->Anim()->SetFlag("booster", false);
}

Task<> MovementHandlerLadder::HandleMovement(int lastTileIndex, int nextTileIndex)
{
    const auto character = Character();
    const auto next = Tile(nextTileIndex);
    // The type of movement is also the name of the flag, so the same lines serve ladders and
    // snakes.
    character->Anim()->SetFlag(MovementType(), true);
    character->PlayMovementSound(MovementType());
    co_await character->MoveTo(FeatureWorld::PositionOf(GetStartMovementPosition(*Tile(lastTileIndex))),
                               m_moveToStartPositionDuration, m_startEase);
    co_await Climb(FeatureWorld::PositionOf(GetEndMovementPosition(*next)), m_speed, m_climbEase);
    // Cleared before the last stretch, which leads from the end of the link to the character's
    // place on the tile and is no climb.
    character->Anim()->SetFlag(MovementType(), false);
    co_await character->MoveTo(character->PositionOn(next), m_moveToEndPositionDuration, m_endEase);
}

Task<> MovementHandlerTeleport::HandleMovement(int lastTileIndex, int nextTileIndex)
{
    const auto character = Character();
    // The animator of the tile being left plays both "enter" and "exit"; that tile must have one.
    const auto door = Door(*Tile(lastTileIndex));
    door->Play("enter");
    character->PlayMovementSound(MovementType());
    co_await Seconds(m_waitBeforeCharacterStartTeleport);
    co_await AnimatorExtensions::PlaySingleState(character->Anim(), State("Start"));
    // Moved only after the first state has ended, when the character has vanished, and before the
    // second lets it appear.
    FeatureWorld::SetPositionOf(Object(), character->PositionOn(Tile(nextTileIndex)));
    door->Play("exit");
    co_await Seconds(m_waitBeforeCharacterEndTeleport);
    co_await AnimatorExtensions::PlaySingleState(character->Anim(), State("End"));
}

}
