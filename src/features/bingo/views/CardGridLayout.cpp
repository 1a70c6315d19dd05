/*
 * Derives a card's grid from the number of its tiles, and everything else from rows and columns by
 * arithmetic on the tile's index. Tiles are numbered row by row, so index / columns is the row and
 * index % columns the column.
 */
#include "features/bingo/views/CardGridLayout.h"

#include <cmath>

namespace features::bingo {

CardGridLayout CardGridLayout::ForTiles(int count)
{
    const int columns = int(std::ceil(std::sqrt(double(count))));
    // One row is dropped if the tiles still fit: 24 tiles need 5 by 5, but 20 fit into 4 rows of
    // 5.
    return {columns * (columns - 1) < count ? columns : columns - 1, columns};
}

engine::Vector2 CardGridLayout::PositionOf(int tile, int count, engine::Vector2 cell) const
{
    const int row = tile / columns;
    // With 23 tiles in 5 by 5, two are missing, and the last row stands at -1, 0 and 1 cells.
    const int missing = row == rows - 1 ? rows * columns - count : 0;
    return {cell.x * (float(tile % columns) - float(columns - 1 - missing) / 2),
            cell.y * (float(rows - 1) / 2 - float(row))};
}

std::vector<std::vector<int>> CardGridLayout::Lines() const
{
    std::vector<std::vector<int>> lines(size_t(rows + columns + 2));
    // These references stay valid because the outer vector has its full size from the start.
    std::vector<int>& downward = lines[lines.size() - 2];
    std::vector<int>& upward = lines.back();
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            lines[size_t(row)].push_back(row * columns + column);
            lines[size_t(rows + column)].push_back(row * columns + column);
        }
        downward.push_back(row * (columns + 1));
        upward.push_back((rows - row) * (columns - 1));
    }
    return lines;
}

std::vector<int> CardGridLayout::Neighbours(int tile) const
{
    std::vector<int> neighbours;
    const int row = tile / columns;
    const int column = tile % columns;
    // The limits cut the block at the card's edges: tile 0 of 5 by 5 has the neighbours 1, 5 and
    // 6.
    for (int y = std::max(0, row - 1); y <= std::min(rows - 1, row + 1); ++y)
        for (int x = std::max(0, column - 1); x <= std::min(columns - 1, column + 1); ++x)
            if (x != column || y != row)
                neighbours.push_back(y * columns + x);
    return neighbours;
}

}
