// A completed card bursts in groups of neighbouring tiles, each hit by a particle from the dial.
#include "features/bingo/views/BingoCardView.h"

#include "engine/data/Random.h"

#include <numeric>

namespace features::bingo {

namespace {

// In seconds.
constexpr double particleFlight = 0.35;
constexpr double delayBetweenNeighborTileExplosion = 0.05;
constexpr double delayBetweenParticleExit = 0.3;
constexpr double delayAfterFinalParticle = 1;

// Each group begins with its centre.
std::vector<std::vector<int>> RandomClusters(const CardGridLayout& grid)
{
    std::vector<int> remaining(size_t(grid.rows * grid.columns));
    std::iota(remaining.begin(), remaining.end(), 0);
    std::vector<std::vector<int>> clusters;
    // Each round removes at least the centre, so the loop ends.
    while (!remaining.empty()) {
        const int centre = remaining[size_t(engine::data::Random::Shared().Next(int(remaining.size())))];
        std::vector<int> cluster{centre};
        std::erase(remaining, centre);
        // Only neighbours that are still free join, as erase returns 0 for those taken earlier. So
        // no tile bursts twice, and a late centre may end up alone in its group.
        for (const int neighbour : grid.Neighbours(centre))
            if (std::erase(remaining, neighbour))
                cluster.push_back(neighbour);
        clusters.push_back(cluster);
    }
    return clusters;
}

}

Task<> BingoCardView::BlastRandomTiles()
{
    for (const std::vector<int>& cluster : RandomClusters({cardSide, cardSide})) {
        // Isn't awaited: a new particle leaves every 0.3 seconds while earlier groups are still
        // bursting.
        BlastTileAndNeighbors(cluster);
        co_await engine::Seconds(delayBetweenParticleExit);
    }
    // Leaves the last group time for its flight of 0.35 seconds, its charge and its bursts.
    co_await engine::Seconds(delayAfterFinalParticle);
}

// Takes the group by value, because the caller's loop moves on while this task is still waiting.
// The centre has to be first, as the particle flies there.
Task<> BingoCardView::BlastTileAndNeighbors(std::vector<int> tiles)
{
    co_await SendParticleToTile(tiles.front());
    co_await Tile(tiles.front())->Charge();
    for (const int tile : tiles) {
        Tile(tile)->StartBlastAnimation();
        co_await engine::Seconds(delayBetweenNeighborTileExplosion);
    }
}

Task<> BingoCardView::SendParticleToTile(int tile)
{
    const auto particle = m_particleTemplate->Make(m_tilesContainer);
    particle->SetPosition(m_requiredBingos->Object()->Position());
    co_await motion::MoveInWorld(particle, Tile(tile)->Object()->Position(), particleFlight)
        .Ease(motion::Ease::InQuad);
    particle->Destroy();
}

}
