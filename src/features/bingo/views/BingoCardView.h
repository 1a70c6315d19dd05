#pragma once

#include "features/bingo/BaseBingoController.h"
#include "features/bingo/views/BingoTileView.h"
#include "features/bingo/views/CardGridLayout.h"

namespace features::bingo {

// The dial that counts the lines of a card.
class BingoElevatorView final : public Component {
    COMPONENT(BingoElevatorView)

public:
    void Init(int balance, int cap);
    Task<> UpdateView(int balance); // turns the needle

private:
    float AngleOf(int balance) const;
    // Of a ring, whose lower half is hidden.
    float FilledPart() const { return float(m_balance) / float(m_cap) / 2; }

    Ref<SceneObject> m_dial;
    Ref<ui::Image> m_elevatorFill;
    Ref<ui::Label> m_progressText;
    Ref<SceneObject> m_scaleMarksParent;
    TemplatePointer m_scaleMarkTemplate;
    int m_balance = 0;
    int m_cap = 1;
};

// What a card wins.
class BingoTierPrizeView final : public Component {
    COMPONENT(BingoTierPrizeView)

public:
    void Show(BaseBingoController& controller, const TollgroveGoodsList& goods);

private:
    // These show a single good, and the container anything else.
    Ref<ui::Image> m_icon;
    Ref<ui::Label> m_amount;
    Ref<SceneObject> m_goodsContainer;
};

// A card with its tiles, its prize and the dial.
class BingoCardView final : public Component {
    COMPONENT(BingoCardView)

public:
    void Initialize(const Ref<BaseBingoController>& controller, int tierIndex);

    Ref<BingoTileView> Tile(int tile) const { return m_tiles[size_t(tile)]; }
    Vector3 CardTierOrigin() const { return m_goodsContainer->Position(); } // where a star starts

    // Shows a change before the model has it.
    Task<> MarkCard(TierUpdateDataModel update);
    // Celebrates the lines that the model has and the card has not shown yet.
    Task<> UpdateNewBingoes();
    Task<> SetAsReadyToCollect(TollgroveGoodsList goods);
    // Credits the goods, which then fly from the card.
    Task<> Collect(TollgroveGoodsList goods);
    Task<> MagnetizeTiles(int tileIndex1, int tileIndex2);
    void SetBoosterSelectionState(bool isSelecting);

    void OnCollect();
    // On which side of the page it lies. `isTurning` shows the way there.
    void SetFront(bool isInFront, bool isTurning);

private:
    const BingoTierModel& Model() const;
    void CreateTiles();
    bool IsInShownLine(int tile) const;
    void ShowMagnets();
    Colour GetColor(); // of a new pair of magnets
    BingoTileView::TileHitType HitTypeOf(int tile, const TierUpdateDataModel& update) const;
    std::vector<int> TakeNewBingos();
    Task<> DoBingoAnimation(int line);
    Routine PulseMagnets();

    // The blast of a completed card: groups of tiles burst one after the other.
    Task<> BlastRandomTiles();
    Task<> BlastTileAndNeighbors(std::vector<int> tiles);
    Task<> SendParticleToTile(int tile);

    Ref<BingoElevatorView> m_requiredBingos;
    Ref<ui::Image> m_plate;
    Ref<SceneObject> m_tilesContainer;
    TemplatePointer m_tileTemplate;
    TemplatePointer m_particleTemplate;
    Ref<SceneObject> m_goodsContainer;
    Ref<BingoTierPrizeView> m_prize;
    Ref<motion::Animator> m_anim;

    Ref<BaseBingoController> m_bingo;
    int m_tierIndex = 0;
    std::vector<Ref<BingoTileView>> m_tiles;
    std::vector<std::vector<int>> m_lines;
    std::vector<bool> m_shownLines;
    std::vector<Colour> m_colors; // that no pair of magnets has yet
};

}
