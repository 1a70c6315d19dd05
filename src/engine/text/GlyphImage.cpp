/*
 * Renders one glyph to RGBA pixels, either the letter itself or the glow, shadow and outline that
 * lie behind it. Both public functions take a cover mask from the font and return an image placed
 * relative to the pen, with rows counted downwards and heights upwards from the base line. A face
 * gets one colour per row and takes its alpha from the mask. A backing is collected as layers from
 * back to front, which are then composited pixel by pixel. An empty image means that there is
 * nothing to draw, and no state is kept between calls.
 */
#include "engine/text/GlyphImage.h"

#include <limits>

namespace engine::text {

namespace {

// The height of a capital letter, as a fraction of the font size.
constexpr float capitals = 0.72F;

struct Layer {
    GlyphShape shape;
    Colour colour;
};

Colour Mix(const Colour& first, const Colour& second, float part)
{
    const auto mix = [part](float p, float q) { return p + (q - p) * part; };
    return {mix(first.r, second.r), mix(first.g, second.g), mix(first.b, second.b), mix(first.a, second.a)};
}

// The gradient must have at least one stop, and its stops must ascend. Positions outside the stops
// take the colour of the nearest end. With stops at 0 and 1, position 0.25 gives a quarter of the
// way from the first colour to the second.
Colour At(const Gradient& gradient, float at)
{
    const auto next = std::find_if(gradient.begin(), gradient.end(),
                                   [=](const GradientStop& stop) { return stop.at > at; });
    if (next == gradient.begin())
        return next->colour;
    const GradientStop& before = *std::prev(next);
    if (next == gradient.end())
        return before.colour;
    // The divisor is above zero even when two stops share a position, because before.at <= at <
    // next->at.
    return Mix(before.colour, next->colour, (at - before.at) / (next->at - before.at));
}

void Write(uint8_t* pixel, const Colour& colour)
{
    for (const float part : {colour.r, colour.g, colour.b, colour.a})
        *pixel++ = uint8_t(std::clamp(part, 0.0F, 1.0F) * 255 + 0.5F);
}

// Pixels outside the shape have no cover, so callers can sample a border or a larger image without
// checks of their own.
int CoverAt(const GlyphShape& shape, int x, int y)
{
    const bool isInside = x >= 0 && y >= 0 && x < shape.width && y < shape.height;
    return isInside ? shape.cover[size_t(y) * size_t(shape.width) + size_t(x)] : 0;
}

// Applies a box blur of this radius to one row or column, whose pixels are `step` apart.
void BlurLine(uint8_t* first, int length, int step, int radius, std::vector<uint8_t>& line)
{
    line.resize(size_t(length));
    // The line is blurred in place, so the sums must read from a copy; otherwise they would
    // include pixels that are already blurred.
    for (int i = 0; i < length; ++i)
        line[size_t(i)] = first[i * step];
    int sum = 0;
    // Starting at -radius fills the window before the first pixel is written. The divisor is the
    // same at the ends, so whatever lies outside counts as zero. With radius 1, a lone 255 becomes
    // 85 on three pixels.
    for (int i = -radius; i < length; ++i) {
        if (i + radius < length)
            sum += line[size_t(i + radius)];
        if (i > radius)
            sum -= line[size_t(i - radius - 1)];
        if (i >= 0)
            first[i * step] = uint8_t(sum / (2 * radius + 1));
    }
}

GlyphShape Blur(const GlyphShape& sharp, int radius)
{
    constexpr int passes = 3; // of a box blur approximate a round one
    // Each pass spreads the cover by one radius, so this border holds the whole blur. A 10 x 10
    // shape with radius 2 becomes 22 x 22.
    const int border = passes * radius;
    GlyphShape shape{
        sharp.width + 2 * border, sharp.height + 2 * border, sharp.left - border, sharp.top + border, {}};
    shape.cover.reserve(size_t(shape.width) * size_t(shape.height));
    for (int y = 0; y < shape.height; ++y)
        for (int x = 0; x < shape.width; ++x)
            shape.cover.push_back(uint8_t(CoverAt(sharp, x - border, y - border)));

    std::vector<uint8_t> line;
    for (int pass = 0; pass < passes; ++pass) {
        for (int y = 0; y < shape.height; ++y)
            BlurLine(&shape.cover[size_t(y) * size_t(shape.width)], shape.width, 1, radius, line);
        for (int x = 0; x < shape.width; ++x)
            BlurLine(&shape.cover[size_t(x)], shape.height, shape.width, radius, line);
    }
    return shape;
}

// Returns the colour of all layers, composited at one pixel.
Colour Blend(const std::vector<Layer>& layers, int x, int y)
{
    // Transparent pixels get the colour of their neighbours, because filtering blends them.
    Colour sum = layers.front().colour;
    sum.a = 0;
    for (const auto& [shape, colour] : layers) {
        const float cover = colour.a * float(CoverAt(shape, x - shape.left, shape.top - y)) / 255;
        // Skipping also avoids a division by zero below, when nothing has covered the pixel so
        // far.
        if (cover <= 0)
            continue;
        // Cover 0.5 on top of alpha 0.5 gives alpha 0.75, and the new colour weighs 0.5 / 0.75, or
        // two thirds.
        const float alpha = cover + sum.a * (1 - cover);
        sum = Mix(sum, colour, cover / alpha);
        sum.a = alpha;
    }
    return sum;
}

}

GlyphImage DrawFace(const Font& font, char32_t letter, int pixelSize, const Gradient& gradient)
{
    const GlyphShape shape = font.Draw(letter, pixelSize);
    if (shape.cover.empty())
        return {};
    GlyphImage image{{shape.width + 2, shape.height + 2}, shape.left - 1, shape.top + 1};
    for (int y = 0; y < image.pixels.height; ++y) {
        // Half a pixel is taken off to measure at the middle of the row.
        const float height = float(image.top - y) - 0.5F; // above the base line
        std::array<uint8_t, 4> row{255, 255, 255, 255};
        // Position 0 is the top of a capital and 1 is the base line. At pixel size 100, a height
        // of 36 gives 1 - 36 / 72 = 0.5. Parts below the base line exceed 1 and get the last
        // colour.
        if (!gradient.empty())
            Write(row.data(), At(gradient, 1 - height / (capitals * float(pixelSize))));
        for (int x = 0; x < image.pixels.width; ++x) {
            uint8_t* pixel = image.pixels.At(x, y);
            std::copy(row.begin(), row.end(), pixel);
            pixel[3] = uint8_t(row[3] * CoverAt(shape, x - 1, y - 1) / 255);
        }
    }
    return image;
}

GlyphImage DrawBacking(const Font& font, char32_t letter, int pixelSize, const Material& material,
                       float scale)
{
    const auto toPixels = [scale](float length) { return int(std::lround(length * scale)); };
    const int outline = toPixels(material.outline);
    const GlyphShape shape = font.Draw(letter, pixelSize, outline);
    if (shape.cover.empty())
        return {};

    std::vector<Layer> layers; // from back to front
    // The glow is a wider outline with a blurred edge. A glow of 12 pixels widens the outline by 4
    // and blurs with radius 3.
    if (const int glow = toPixels(material.glow); glow > 0)
        layers.push_back({Blur(font.Draw(letter, pixelSize, outline + glow / 3), std::max(1, glow / 4)),
                          material.glowColour});
    if (material.shadow != 0) {
        layers.push_back({shape, material.shadowColour});
        // Heights point up, so a positive shadow moves down.
        layers.back().shape.top -= toPixels(material.shadow);
    }
    if (outline > 0)
        layers.push_back({shape, material.outlineColour});
    if (layers.empty())
        return {};

    // These start at opposite extremes, so the first layer replaces them all.
    int left = std::numeric_limits<int>::max(), right = -left, bottom = left, top = -left;
    for (const auto& [shape, colour] : layers) {
        // One transparent pixel is kept on each side. A 10 x 10 shape with its top at 10 and a
        // shadow of 3 spans 11 down to -4, which is 15 rows.
        left = std::min(left, shape.left - 1);
        right = std::max(right, shape.left + shape.width + 1);
        top = std::max(top, shape.top + 1);
        bottom = std::min(bottom, shape.top - shape.height - 1);
    }
    GlyphImage image{{right - left, top - bottom}, left, top};
    for (int y = 0; y < image.pixels.height; ++y)
        for (int x = 0; x < image.pixels.width; ++x)
            Write(image.pixels.At(x, y), Blend(layers, left + x, top - y));
    return image;
}

}
