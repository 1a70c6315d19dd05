#include "engine/render/DirtyArea.h"

#include <algorithm>

namespace engine::render {

namespace {

// Each rectangle costs a search for what it shows, so near ones are joined.
constexpr size_t mostRectangles = 24;
constexpr int64_t cheapGrowth = 4096; // pixels

int64_t SizeOf(const PixelRect& rectangle)
{
    return int64_t(rectangle.width) * rectangle.height;
}

PixelRect Around(const PixelRect& a, const PixelRect& b)
{
    const int x = std::min(a.x, b.x);
    const int y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

// The pixels that are drawn in vain if one rectangle takes the place of two.
int64_t Waste(const PixelRect& a, const PixelRect& b)
{
    return SizeOf(Around(a, b)) - SizeOf(a) - SizeOf(b);
}

}

void DirtyArea::Add(const Rect& area)
{
    // Positions are rounded when they are drawn, in either direction.
    const int x = int(std::floor(area.x)) - 1;
    const int y = int(std::floor(area.y)) - 1;
    PixelRect added{x, y, int(std::ceil(area.Right())) + 1 - x, int(std::ceil(area.Top())) + 1 - y};
    while (!m_rectangles.empty()) {
        const auto nearest = std::ranges::min_element(
            m_rectangles, {}, [&](const PixelRect& each) { return Waste(each, added); });
        if (Waste(*nearest, added) > cheapGrowth && m_rectangles.size() < mostRectangles)
            break;
        added = Around(*nearest, added);
        m_rectangles.erase(nearest);
    }
    m_rectangles.push_back(added);
}

int64_t DirtyArea::Size() const
{
    int64_t size = 0;
    for (const PixelRect& rectangle : m_rectangles)
        size += SizeOf(rectangle);
    return size;
}

}
