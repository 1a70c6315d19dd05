#pragma once

#include "engine/core/Geometry.h"

#include <vector>

namespace features::bingo {

// The tiles of a card: where they lie, and which of them make a line. Tile 0 is at the upper left.
struct CardGridLayout {
    int rows = 0;
    int columns = 0;

    // Returns the most nearly square grid for so many tiles.
    static CardGridLayout ForTiles(int count);

    // From the centre of the card. A last row that isn't full is centred.
    engine::Vector2 PositionOf(int tile, int count, engine::Vector2 cell) const;
    // Lists the rows, the columns and the two diagonals, in the order in which new lines are celebrated.
    std::vector<std::vector<int>> Lines() const;
    std::vector<int> Neighbours(int tile) const; // around the tile, up to eight
};

}
