/*
 * Owns the tiles of a board and passes on to them what happens in the game. A derived class makes
 * the tiles; this one calls it from Initialize, and again when a change asks for a new board, and
 * then tells each tile that the board is complete. Steps of the character go to a single tile,
 * while animations over many tiles share one loop, Sweep, which differs only in the effect it is
 * given. Sounds need the base feature, which must be set before a sweep.
 */
#include "kits/boardKit/BaseBoardView.h"

#include "engine/data/Collections.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/framework/views/world/FeatureWorld.h"

namespace kits {

using features::FeatureWorld;
using features::TollgroveLogger;

REGISTER_COMPONENT(BaseBoardView)

namespace {

// The content of these tiles has no animation for a landing: it acts when the character leaves.
bool ShouldPlayTileGoodsAnimationOnTile(std::string_view tileType)
{
    constexpr std::string_view quiet[] = {
        TileTypes::ladder, TileTypes::jumper,   TileTypes::spin,           TileTypes::empty,
        TileTypes::start,  TileTypes::end,      TileTypes::oneWayTeleport, TileTypes::diceMania,
        TileTypes::snake,  TileTypes::realGood, TileTypes::randomPack,     TileTypes::teleport,
        TileTypes::banana, TileTypes::prison};
    return std::ranges::find(quiet, tileType) == std::end(quiet);
}

}

void BaseBoardView::Initialize()
{
    // The tiles are stored before they are told that the board is finished, so that a tile can
    // already find its neighbours through the board.
    m_tiles = GenerateBoard();
    OnBoardFinishedGeneration();
}

void BaseBoardView::OnBoardChange()
{
    if (BoardRequiresRegenerationOnBoardChange()) {
        // Destroys the old objects first; Initialize then replaces the references to them, and
        // tells the new tiles itself, hence the early return.
        for (const auto& tile : m_tiles)
            tile->Object()->Destroy();
        return Initialize();
    }
    for (const auto& tile : m_tiles)
        tile->RefreshTileGoodsPrefab();
    OnBoardFinishedGeneration();
}

void BaseBoardView::OnBoardFinishedGeneration()
{
    for (const auto& tile : m_tiles)
        tile->OnBoardFinishGenerating();
}

Ref<BaseTileView> BaseBoardView::TryGetTile(int index) const
{
    // The message is only for the log. The lookup below copes with a wrong index and returns null,
    // which callers have to check.
    if (!engine::data::ContainsIndex(m_tiles, index))
        TollgroveLogger::ErrorFormat("Missing tile with index:{0} tiles amount:{1}", index, TilesAmount());
    return engine::data::GetOrDefault(m_tiles, index);
}

void BaseBoardView::OnTilePassed(int index)
{
    if (const auto tile = TryGetTile(index))
        tile->PlayPassedAnimation();
}

Task<> BaseBoardView::OnTileLand(int index, bool wasAwardedGood)
{
    const auto tile = TryGetTile(index);
    if (!tile)
        co_return;
    co_await tile->PlayLandAnimation();
    // Asks for the tile again, because the board may have been regenerated during the landing
    // animation.
    if (tile && ShouldPlayTileGoodsAnimationOnTile(tile->TileType()))
        co_await tile->PlayTileGoodsAnimation(wasAwardedGood);
}

// --- effects on many tiles

Task<> BaseBoardView::PlayTilesAnimation(std::string animName, TileSweep sweep, int originTile)
{
    // The name is captured by value, because the effect runs on after this function has returned
    // its task.
    return Sweep([animName](BaseTileView& tile) { tile.TileAnimator()->Play(animName, 0); }, sweep,
                 originTile);
}

Task<> BaseBoardView::SetTilesAnimationBool(std::string boolName, bool boolState, TileSweep sweep,
                                            int originTile)
{
    return Sweep([=](BaseTileView& tile) { tile.TileAnimator()->SetFlag(boolName, boolState); }, sweep,
                 originTile);
}

// Takes its arguments by value: a coroutine keeps copies of them across its waits, while
// references could outlive what they refer to.
Task<> BaseBoardView::Sweep(std::function<void(BaseTileView&)> effect, TileSweep sweep, int originTile)
{
    if (sweep.waitBeforeEffect > 0)
        co_await Seconds(sweep.waitBeforeEffect);
    bool hasSounded = false;
    // The distance from the origin grows by one with each round. With ten tiles numbered from 0
    // and the origin at 3, the farthest is 6 away, so the rounds up to 9 reach them all.
    for (int distance = 0; distance < TilesAmount(); ++distance) {
        bool hasAny = false;
        for (const auto& tile : m_tiles) {
            // Matches on both sides of the origin: from tile 5, a distance of 2 takes tiles 3 and
            // 7 in the same step.
            if (std::abs(tile->Index() - originTile) != distance ||
                (sweep.isTileValid && !sweep.isTileValid(*tile)))
                continue;
            effect(*tile);
            hasAny = true;
        }
        // A distance without a valid tile costs neither sound nor time, so gaps don't delay the
        // sweep. Without a wait between tiles, only the first step that has a tile makes a sound.
        if (!hasAny || (hasSounded && sweep.waitBetweenTiles <= 0))
            continue;
        m_baseFeature->PlaySound(sweep.sound);
        hasSounded = true;
        if (sweep.waitBetweenTiles > 0)
            co_await Seconds(sweep.waitBetweenTiles);
    }
}

void BaseBoardView::DoCullingYAxis(float cameraY, float halfCameraSize)
{
    // Compares heights in the world. A tile exactly at the limit stays visible, and it is the
    // tile's position that counts, not its edges.
    for (const auto& tile : m_tiles)
        tile->SetCullingState(std::abs(FeatureWorld::PositionOf(tile->Object()).y - cameraY) >
                              halfCameraSize);
}

}
