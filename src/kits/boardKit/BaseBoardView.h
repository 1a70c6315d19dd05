#pragma once

#include "kits/boardKit/BaseTileView.h"

namespace kits {

// An effect that runs over the tiles, one after the other or all at once.
struct TileSweep {
    double waitBeforeEffect = 0;
    double waitBetweenTiles = 0;
    std::string sound{};                                    // with each step; once if there is no wait
    std::function<bool(const BaseTileView&)> isTileValid{}; // all tiles if it is empty
};

// The board of a game in which a character walks from tile to tile. It can be larger than the screen.
class BaseBoardView : public Component, public features::IBaseFeatureReceiver {
    COMPONENT(BaseBoardView)

public:
    void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) override
    {
        m_baseFeature = baseFeature;
    }
    void Initialize();
    void OnBoardChange(); // after Initialize: the tiles have got other goods, or are others altogether

    int TilesAmount() const { return int(m_tiles.size()); }
    // Returns null, and logs it, if there is no such tile.
    Ref<BaseTileView> TryGetTile(int index) const;

    void OnTilePassed(int index);
    Task<> OnTileLand(int index, bool wasAwardedGood);

    // The effect begins at the origin and spreads in both directions.
    Task<> PlayTilesAnimation(std::string animName, TileSweep sweep, int originTile = 0);
    Task<> SetTilesAnimationBool(std::string boolName, bool boolState, TileSweep sweep, int originTile = 0);

    // Hides the tiles that are farther from this height than half of what the camera shows.
    void DoCullingYAxis(float cameraY, float halfCameraSize);

protected:
    virtual std::vector<Ref<BaseTileView>> GenerateBoard() = 0;
    // Returns whether a change asks for new tiles rather than for other goods on them.
    virtual bool BoardRequiresRegenerationOnBoardChange() const { return false; }

private:
    void OnBoardFinishedGeneration();
    Task<> Sweep(std::function<void(BaseTileView&)> effect, TileSweep sweep, int originTile);

    Ref<TollgroveBaseFeature> m_baseFeature;
    std::vector<Ref<BaseTileView>> m_tiles;
};

}
