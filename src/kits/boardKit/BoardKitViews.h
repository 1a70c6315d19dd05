// The parts of the scene "BoardKit".
#pragma once

#include "features/framework/views/BaseAutoRollButtonView.h"
#include "features/framework/views/MultiImage.h"
#include "kits/boardKit/BoardKitGame.h"

namespace kits {

// Needs SetGoods before its content is made, since type, picture and amount all come from that
// list.
class BoardKitTile final : public BaseTileView {
    COMPONENT(BoardKitTile)

public:
    void SetGoods(TollgroveGoodsList goods);
    // Takes the offset from this tile's centre to the next one's, not a place on the board.
    void PointTo(Vector2 way); // to the next tile
    TollgroveGoodsList TileGood() const override { return m_goods; }

protected:
    TemplatePointer GetTileContentPrefab() const override { return m_content; }
    void OnTileContentGenerated(const Ref<SceneObject>& contentInstance) override;

private:
    TemplatePointer m_content;
    Ref<SceneObject> m_way;
    TollgroveGoodsList m_goods;
};

// The path winds up the board, row by row, and comes back along its left edge.
class BoardKitBoard final : public BaseBoardView, public features::ILoungeModuleReceiver<BoardKitGame> {
    COMPONENT(BoardKitBoard)

public:
    void SetModel(const Ref<BoardKitGame>& game) override;

protected:
    std::vector<Ref<BaseTileView>> GenerateBoard() override;
    void OnLateFrame() override; // hides what the camera does not show

private:
    // Valid for indices from 0 up to the number of tiles, exclusive; the result is relative to the
    // middle of the board.
    Vector2 PlaceOf(int index) const;
    // Both tiles must already be in place, as the link is measured between their icons.
    void Connect(const BaseTileView& from, const BaseTileView& to);

    TemplatePointer m_tile;
    std::map<std::string, TemplatePointer> m_links; // ladders and snakes, by the type of the tile
    Ref<SceneObject> m_linksContainer;              // above the tiles
    // Counts the left column of the way back. It must be at least 2, because PlaceOf divides by
    // one less.
    int m_columns = 7;
    // From centre to centre of neighbouring tiles, across and up.
    Vector2 m_pitch;

    Ref<BoardKitGame> m_game;
};

class BoardKitCharacter final : public BaseCharacterView,
                                public features::ILoungeModuleReceiver<BoardKitGame> {
    COMPONENT(BoardKitCharacter)

public:
    void SetModel(const Ref<BoardKitGame>& game) override;

protected:
    // During a turn this is already the final tile, before the character has walked there.
    int CurrentTileIndex() const override { return m_game->CurrentTile(); }

private:
    Ref<BoardKitGame> m_game;
};

class BoardKitDelivery final : public BaseCharacterGoodsDeliveryView,
                               public features::ILoungeModuleReceiver<BoardKitGame> {
    COMPONENT(BoardKitDelivery)

public:
    void SetModel(const Ref<BoardKitGame>& game) override;

protected:
    // Asked for on each call, so the character need not have entered itself when SetModel runs
    // here.
    Ref<SceneObject> CharacterTransform() const override { return m_game->character->Object(); }

private:
    Ref<BoardKitGame> m_game;
};

class BoardKitRollButton final : public features::BaseAutoRollButtonView,
                                 public features::ILoungeModuleReceiver<BoardKitGame> {
    COMPONENT(BoardKitRollButton)

public:
    void SetModel(const Ref<BoardKitGame>& game) override;

protected:
    int CurrentDiceAmount() const override { return m_game->Rolls(); }
    // Does not ask for rolls: a press without any makes Throw award new ones.
    bool CanRoll() const override { return !m_game->IsInTurn(); }
    // A series ends at zero rolls instead of drawing on new ones.
    bool CanContinueAutoRoll() const override { return m_game->Rolls() > 0; }
    // The turn is not awaited here; OnTurnEnd reports its end.
    void OnRollInputSuccessful(bool) override { m_game->Throw(); }

private:
    Ref<BoardKitGame> m_game;
};

}
