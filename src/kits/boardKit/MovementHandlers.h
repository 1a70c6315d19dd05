// The ways in which a character gets from one tile to another. Each is a component beside the character's
// view. Speeds are in units of the world per second.
#pragma once

#include "kits/boardKit/BaseCharacterView.h"

namespace kits {

class MovementHandlerBase : public Component {
public:
    virtual std::string_view MovementType() const = 0;
    virtual bool ValidateMovementType(int /*nextTileIndex*/) const { return true; }
    // Both tiles exist. The task ends when the character stands on the next one.
    virtual Task<> HandleMovement(int lastTileIndex, int nextTileIndex) = 0;

protected:
    Ref<BaseCharacterView> Character() const { return Get<BaseCharacterView>(); }
    Ref<BaseTileView> Tile(int index) const { return Character()->Board()->TryGetTile(index); }
    Task<> Climb(Vector3 position, double speed, motion::Ease ease);
};

// Walks forwards from tile to tile. After the last one comes the first.
class MovementHandlerRegular final : public MovementHandlerBase {
    COMPONENT(MovementHandlerRegular)

public:
    std::string_view MovementType() const override { return TileTypes::regularMovement; }
    Task<> HandleMovement(int lastTileIndex, int nextTileIndex) override;

private:
    double m_regularSingleTileWalkDuration = 0.2;
    motion::Ease m_walkEase = motion::Ease::Linear;
};

// Slips, and slides to the next tile.
class MovementHandlerBanana final : public MovementHandlerBase {
    COMPONENT(MovementHandlerBanana)

public:
    std::string_view MovementType() const override { return TileTypes::banana; }
    Task<> HandleMovement(int lastTileIndex, int nextTileIndex) override;

private:
    double m_waitBeforeBanana = 0.13;
    double m_bananaWalkDuration = 0.2;
    motion::Ease m_bananaEase = motion::Ease::Linear;
};

// Is thrown to the next tile by what lies on this one.
class MovementHandlerBooster final : public MovementHandlerBase {
    COMPONENT(MovementHandlerBooster)

public:
    std::string_view MovementType() const override { return TileTypes::jumper; }
    Task<> HandleMovement(int lastTileIndex, int nextTileIndex) override;

private:
    double m_delayBeforeActivatingJumpAfterTileAnimationStarted = 0;
    double m_speed = 100;
    motion::Ease m_climbEase = motion::Ease::Linear;
};

// Climbs from the top of this tile's icon to the bottom of the next one's.
class MovementHandlerLadder : public MovementHandlerBase {
    COMPONENT(MovementHandlerLadder)

public:
    std::string_view MovementType() const override { return TileTypes::ladder; }
    Task<> HandleMovement(int lastTileIndex, int nextTileIndex) override;

protected:
    virtual Ref<SceneObject> GetStartMovementPosition(const BaseTileView& tile) const
    {
        return tile.TopIcon();
    }
    virtual Ref<SceneObject> GetEndMovementPosition(const BaseTileView& tile) const
    {
        return tile.BottomIcon();
    }

private:
    double m_moveToStartPositionDuration = 0.2;
    double m_moveToEndPositionDuration = 0.2;
    double m_speed = 100;
    motion::Ease m_startEase = motion::Ease::Linear;
    motion::Ease m_climbEase = motion::Ease::Linear;
    motion::Ease m_endEase = motion::Ease::Linear;
};

// Slides down from the bottom of this tile's icon to the top of the next one's.
class MovementHandlerSnake final : public MovementHandlerLadder {
    COMPONENT(MovementHandlerSnake)

public:
    std::string_view MovementType() const override { return TileTypes::snake; }

protected:
    Ref<SceneObject> GetStartMovementPosition(const BaseTileView& tile) const override
    {
        return tile.BottomIcon();
    }
    Ref<SceneObject> GetEndMovementPosition(const BaseTileView& tile) const override
    {
        return tile.TopIcon();
    }
};

// Vanishes here and appears on the next tile, which is a teleport too.
class MovementHandlerTeleport : public MovementHandlerBase {
    COMPONENT(MovementHandlerTeleport)

public:
    std::string_view MovementType() const override { return TileTypes::teleport; }
    bool ValidateMovementType(int nextTileIndex) const override
    {
        return Tile(nextTileIndex)->MovementType() == TileTypes::teleport;
    }
    Task<> HandleMovement(int lastTileIndex, int nextTileIndex) override;

protected:
    virtual Ref<motion::Animator> Door(const BaseTileView& tile) const { return tile.TileAnimator(); }
    virtual std::string State(const char* phase) const { return std::string("teleport") + phase; }

private:
    double m_waitBeforeCharacterStartTeleport = 0.5;
    double m_waitBeforeCharacterEndTeleport = 0.5;
};

// Does the same to any tile.
class MovementHandlerOneWayTeleport final : public MovementHandlerTeleport {
    COMPONENT(MovementHandlerOneWayTeleport)

public:
    std::string_view MovementType() const override { return TileTypes::oneWayTeleport; }
    bool ValidateMovementType(int) const override { return true; }

protected:
    Ref<motion::Animator> Door(const BaseTileView& tile) const override { return tile.ContentAnimator(); }
    std::string State(const char* phase) const override { return std::string("teleportOneWay") + phase; }
};

}
