#pragma once

#include "features/monopoly/views/MonopolyBoardView.h"

namespace features::monopoly {

// The walker, who stands for the player on the board.
class MonopolyPlayerCharacterView final : public MonopolyPart {
    COMPONENT(MonopolyPlayerCharacterView)

public:
    // The task ends when the character stands on the tile. A walk goes forwards, tile by tile.
    Task<> MoveCharacter(int tileId, MoveType moveType);
    Task<> OnTileGoodsReceived(TollgroveGoodsList goods);

private:
    void OnModelSet() override;
    void UpdateView();
    Task<> Walk(int tileId);
    Task<> Slide(int tileId);
    Task<> Teleport(int tileId);
    Task<> MoveTo(int tileId, double seconds);
    void PutOn(int tileId);

    Ref<motion::Animator> m_anim;
    Ref<MonopolyBoardView> m_board;
    Ref<SceneObject> m_figure; // looks to the right
    Ref<SceneObject> m_avatarContainer;
    Ref<SceneObject> m_goodsContainer;
    Ref<motion::Animator> m_goodsAnim;
    double m_regularSingleTileWalkDuration = 0.3;
    double m_bananaWalkDuration = 0.5;
    double m_waitBeforeBanana = 0.2;
    int m_lastTileId = 0;
};

// The die on the green. It is there only during a turn.
class MonopolyDiceRollerView final : public MonopolyPart {
    COMPONENT(MonopolyDiceRollerView)

public:
    Task<> RollDiceRoutine(int dice1);
    void HideDice();
    void ShowValue(); // the die comes to rest

private:
    void OnModelSet() override { HideDice(); }

    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_die;
    std::vector<SpritePointer> m_faces; // from 1 to 6
    double m_waitDurationAfterRollDiceEnded = 0.3;
    int m_value = 1;
};

}
