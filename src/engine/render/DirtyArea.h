#pragma once

#include "engine/core/Geometry.h"
#include "engine/render/Pixels.h"

#include <vector>

namespace engine::render {

// The part of a frame that has to be drawn again: a few rectangles that cover everything added.
class DirtyArea {
public:
    void Add(const Rect& area); // in real pixels with y down

    const std::vector<PixelRect>& Rectangles() const { return m_rectangles; }
    bool IsEmpty() const { return m_rectangles.empty(); }
    int64_t Size() const; // in pixels

private:
    std::vector<PixelRect> m_rectangles;
};

}
