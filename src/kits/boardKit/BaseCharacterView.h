#pragma once

#include "kits/boardKit/BaseBoardView.h"

namespace kits {

class MovementHandlerBase;

// The character that stands for the player on a board. The tile that it leaves decides how it moves: each
// kind of movement has a component of its own beside this one.
class BaseCharacterView : public Component, public features::IBaseFeatureReceiver {
    COMPONENT(BaseCharacterView)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override;

    void UpdateView(); // puts the character on its tile
    // Moves to these tiles, one after the other. A ladder is the tile at its foot and the one at its top.
    Task<> MoveCharacter(std::vector<int> tileIds, bool wasAwardedGoods);

    // --- for the movements
    const Ref<BaseBoardView>& Board() const { return m_board; }
    const Ref<motion::Animator>& Anim() const { return m_anim; }
    Vector3 PositionOn(const Ref<BaseTileView>& tile) const; // in the world
    // The task ends when the character is there.
    Task<> MoveTo(Vector3 position, double seconds, motion::Ease ease);
    void PlayTilePassedSound() const { m_baseFeature->PlaySound("pass"); }
    void PlayMovementSound(std::string_view movementType) const { m_baseFeature->PlaySound(movementType); }

protected:
    virtual int CurrentTileIndex() const = 0;

private:
    // The handler for regular walks takes over where the tile's own one refuses the move.
    Ref<MovementHandlerBase> GetMovementHandler(int lastTileIndex, int nextTileIndex) const;

    Ref<motion::Animator> m_anim;
    Ref<BaseBoardView> m_board;
    Ref<SceneObject> m_avatarContainer;
    Vector2 m_offsetFromTilePosition;
    Ref<TollgroveBaseFeature> m_baseFeature;
    int m_lastTileIndex = 0;
};

}
