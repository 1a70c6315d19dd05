#pragma once

#include "features/monopoly/views/MonopolyPart.h"

#include <map>

namespace features::monopoly {

// A flagstone of the path, with what lies on it.
class MonopolyTileView final : public Component {
    COMPONENT(MonopolyTileView)

public:
    // Either a thing in its own size, or goods, lie on the stone; or neither.
    void Show(const SpritePointer& stone, const SpritePointer& thing, const SpritePointer& goods);
    const Ref<SceneObject>& Cell() const { return m_cell; } // for goods without a sprite for the board
    void Pass();                                            // the character walks on
    Task<> Land();
    void SetAwaitsDelivery(bool awaits); // GO was passed, and its points fly at the end of the move
    void SetDoubled(bool isDoubled);

private:
    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_stone;
    Ref<ui::Image> m_thing;
    Ref<ui::Image> m_goods;
    Ref<SceneObject> m_cell;
};

// The path around the green. The children of its object are the tiles, in their order.
class MonopolyBoardView final : public MonopolyPart {
    COMPONENT(MonopolyBoardView)

public:
    Ref<MonopolyTileView> GetTile(int tileId) const; // clamps the index
    void OnTileSkip(int tileId);
    Task<> OnTileLand(int tileId);
    Task<> ClosePen() { return Play(m_pen, "transitionIdleIn"); }
    void OpenPen() { m_pen->Play("transitionIdleOut"); }

private:
    void OnModelSet() override;
    void UpdateView();
    SpritePointer GoodsOn(const MonopolyTile& tile) const;
    Task<> ActivateDoubleHighlight();
    void SetDoubled(bool isDoubled);

    Ref<SceneObject> m_ground;
    std::map<std::string, SpritePointer> m_stones; // by the types of the tiles; the others are plain
    std::map<std::string, SpritePointer> m_things; // by the types
    std::map<std::string, SpritePointer> m_goods;  // by the names of goods
    std::vector<SpritePointer> m_coins;            // from few to many
    SpritePointer m_plainStone;
    Ref<motion::Animator> m_pen; // a gate falls in front of the walker
    Ref<MonopolyTileView> m_passedGo;
    double m_waitBeforeDoubleEffect = 0.25;
    double m_waitBetweenDoubleEffect = 0.04;
};

}
