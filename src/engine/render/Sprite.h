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

// How a sprite fills the area of the thing that shows it.
struct SpriteFrame {
    Vector2 size; // native size, without the margin
    Sides margin; // how far shadows and light reach beyond it
    Sides border; // nine parts: how far the corners reach in. Without it the whole picture stretches
    Vector2 pivot{0.5F, 0.5F}; // 0..1 from the lower left corner
};

// Variants of a sprite. Each is rasterised once, into a texture region of its own.
enum class SpriteEffect {
    Plain,
    Grey,
    White, // its shape alone: light that runs over it, flashes
};

// A picture that things in the game show: SVG art, or pixels. It needs no window: what the
// renderer holds for it lives in the PictureStore.
class Sprite {
public:
    // From the bytes of an SVG, PNG or JPEG file, framed as a whole. Damaged or oversized data is an
    // Error.
    Sprite(std::string name, std::string_view file);
    Sprite(std::string name, Pixels pixels);

    const std::string& Name() const { return m_name; }
    // In units. A picture made of pixels has one pixel to the unit, unless its frame says otherwise.
    Vector2 Size() const { return m_frame.size; }
    const SpriteFrame& Frame() const { return m_frame; }
    void SetFrame(const SpriteFrame& frame);
    bool HasBorder() const { return m_frame.border != Sides(); }
    // Size and margin.
    Vector2 FullSize() const { return m_frame.size + m_frame.margin.Sum(); }
    // How many times its own size it has when it fills an area.
    float Enlargement(Vector2 area) const;

    // The picture at its own size, to be read by code.
    Pixels ReadPixels() const;
    // The picture at so many pixels a unit. Pixels can only be halved, so they may be more. Any
    // thread may call it.
    Pixels Draw(float scale) const;
    // Tells art from other art by its content; 0 for pixels, which need no drawing.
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
