#pragma once

#include "features/framework/views/BaseLounge.h"
#include "features/framework/views/world/CameraViewWithFollowZoomAndPan.h"
#include "kits/boardKit/BaseCharacterGoodsDeliveryView.h"
#include "kits/boardKit/BaseCharacterView.h"

namespace kits {

// A board of the kit that can be played without a server: the scene "BoardKit". The game throws the die
// itself and knows where its tiles lead.
class BoardKitGame final : public Component, public features::IBaseLoungeController {
    COMPONENT(BoardKitGame)

public:
    struct Tile {
        TollgroveGoodsList goods;
        int next = -1; // where the character moves on to
    };

    Ref<TollgroveBaseFeature> BaseFeature() const override { return m_baseFeature.get(); }
    void OnLoungeFinish() override;
    void ExitFeature() override; // starts the card game

    const std::vector<Tile>& Tiles() const { return m_tiles; }
    int CurrentTile() const { return m_currentTile; }
    int Rolls() const { return m_rolls; }
    bool IsInTurn() const { return m_isInTurn; }

    Event<> OnRollsChanged;
    Event<> OnRollsAwarded;
    Event<> OnTurnEnd;

    void AwardRolls(); // at the start, and whenever the player has none
    // Throws the die, or plays this number, and then the turn.
    Task<> Throw(int number = 0);

    // The views of the board announce themselves.
    Ref<BaseBoardView> board;
    Ref<BaseCharacterView> character;
    Ref<BaseCharacterGoodsDeliveryView> delivery;

protected:
    void OnFirstFrame() override;

private:
    Task<> PlayTurn(int die);
    Task<> SetDoubled(bool isDoubled); // the coins on the board
    Ref<features::CameraViewWithFollowZoomAndPan> Camera() const;

    std::string m_tilesJson;
    std::map<std::string, engine::sound::ClipPointer> m_sounds;
    Ref<motion::Animator> m_dieAnim;
    Ref<ui::Image> m_die;
    std::vector<SpritePointer> m_faces; // from 1 to 6
    Ref<SceneObject> m_guide;
    int m_awardedRolls = 10;

    std::unique_ptr<TollgroveBaseFeature> m_baseFeature;
    std::vector<Tile> m_tiles;
    int m_currentTile = 0;
    int m_rolls = 0;
    bool m_isInTurn = false;
    bool m_isDoubled = false;
};

class BoardKitLounge final : public features::BaseLounge<BoardKitGame> {
    COMPONENT(BoardKitLounge)
};

}
