#pragma once

#include "engine/core/Geometry.h"
#include "engine/render/Pixels.h"

#include <memory>
#include <string>

namespace engine::render {

// Widths along the four sides of a rectangle, in units.
struct Sides {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    Vector2 Sum() const { return {left + right, top + bottom}; }
    friend bool operator==(const Sides&, const Sides&) = default;
};

// How a sprite fills the rectangle of the object that shows it.
struct SpriteFrame {
    Vector2 size;              // native size, without the margin
    Sides margin;              // how far shadows and glows reach beyond it
    Sides border;              // the nine-slice corners; without them the whole sprite stretches
    Vector2 pivot{0.5F, 0.5F}; // 0..1 from the lower left corner
};

// Variants of a sprite. Each is rasterised once, into a texture region of its own.
enum class SpriteEffect {
    Plain,
    Grey,
    White, // a white silhouette, for highlights and flashes
};

// An image that objects can show: SVG art or a bitmap. It needs no window, because its textures are kept in
// the RegionStore.
class Sprite {
public:
    // Creates a sprite without margin or border from an SVG, PNG or JPEG file. Throws an Error for damaged or
    // oversized data.
    Sprite(std::string name, std::string_view file);
    Sprite(std::string name, Pixels pixels);

    const std::string& Name() const { return m_name; }
    // The size in units. A bitmap has one pixel per unit, unless its frame says otherwise.
    Vector2 Size() const { return m_frame.size; }
    const SpriteFrame& Frame() const { return m_frame; }
    void SetFrame(const SpriteFrame& frame);
    bool HasBorder() const { return m_frame.border != Sides(); }
    // The size including the margin.
    Vector2 FullSize() const { return m_frame.size + m_frame.margin.Sum(); }
    // Returns the factor by which it is enlarged when it fills an area.
    float Enlargement(Vector2 area) const;

    // Returns the pixels at the native size, for code that reads them.
    Pixels ReadPixels() const;
    // Rasterises at `scale` pixels per unit. A bitmap can only be halved, so its result may be larger, but
    // has no side above `longestSide`. Any thread may call it.
    Pixels Draw(float scale, int longestSide = largestImage) const;
    // A hash of the SVG source; 0 for a bitmap, which needs no rasterising.
    uint64_t Fingerprint() const { return m_fingerprint; }

private:
    std::string m_name;
    std::string m_art; // SVG
    Pixels m_pixels;   // everything else
    uint64_t m_fingerprint = 0;
    SpriteFrame m_frame;
};

using SpritePointer = std::shared_ptr<Sprite>;

}
