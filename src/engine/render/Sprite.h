#pragma once

#include "engine/core/Geometry.h"
#include "engine/render/Pixels.h"

#include <memory>
#include <string>

namespace engine::render {

// Widths, in the sprite's units, of the parts that keep their size when it is stretched.
struct Borders {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    bool IsEmpty() const { return left + top + right + bottom <= 0; }
    friend bool operator==(const Borders&, const Borders&) = default;
};

// A picture that things in the game show: SVG art, or pixels. It needs no window: what the
// renderer holds for it lives in the PictureStore.
// Art may carry its borders (left top right bottom, or one for all) and its pivot in its first tag:
// <svg width="220" height="92" data-borders="32" data-pivot="0.5 0" ...>
class Sprite {
public:
    // From the bytes of an SVG, PNG or JPEG file. Damaged or oversized data is an Error.
    Sprite(std::string name, std::string file);
    Sprite(std::string name, Pixels pixels);

    const std::string& Name() const { return m_name; }
    // In units. A picture made of pixels has one pixel to the unit.
    Vector2 Size() const { return m_size; }
    const Borders& Edges() const { return m_borders; }
    void SetEdges(const Borders& borders) { m_borders = borders; }
    // 0..1 from the lower left corner.
    Vector2 Pivot() const { return m_pivot; }
    void SetPivot(Vector2 pivot) { m_pivot = pivot; }

    // The picture at its own size, to be read by code.
    Pixels ReadPixels() const;
    // The pixels to show it with at so many real pixels a unit. Any thread may call it.
    Pixels Draw(float scale) const;
    // Tells art from other art by its content; 0 for pixels, which need no drawing.
    uint64_t Fingerprint() const { return m_fingerprint; }

private:
    std::string m_name;
    std::string m_art; // SVG
    Pixels m_pixels;   // everything else
    uint64_t m_fingerprint = 0;
    Vector2 m_size;
    Borders m_borders;
    Vector2 m_pivot{0.5F, 0.5F};
};

using SpritePointer = std::shared_ptr<Sprite>;

}
