/*
 * Draws a letter, or the effects that a material puts behind it, into a picture with its offset
 * from the pen. The font supplies masks of cover, and everything else is arithmetic on them: a
 * gradient by height for the face, and blurred, shifted or widened masks for the backing. Colours
 * and cover stay floating-point from 0 to 1 until a pixel is written. The backing first finds the
 * bounds around all its layers and then blends them from the back to the front at each pixel.
 */
#include "engine/text/GlyphPicture.h"

namespace engine::text {

namespace {

// Height of a capital letter, in parts of the size.
constexpr float capitals = 0.72F;

// Needs a gradient that is not empty and has its stops in ascending order. Before the first stop
// and after the last one the colour stays constant.
Colour At(const Gradient& gradient, float at)
{
    const auto next = std::find_if(gradient.begin(), gradient.end(),
                                   [=](const GradientStop& stop) { return stop.at > at; });
    if (next == gradient.begin())
        return next->colour;
    const GradientStop& before = *std::prev(next);
    if (next == gradient.end())
        return before.colour;
    // With stops at 0.2 and 0.6, position 0.3 gives 0.1 / 0.4, so a quarter of the next colour.
    const float part = (at - before.at) / (next->at - before.at);
    const auto mix = [part](float first, float second) { return first + (second - first) * part; };
    return {mix(before.colour.r, next->colour.r), mix(before.colour.g, next->colour.g),
            mix(before.colour.b, next->colour.b), mix(before.colour.a, next->colour.a)};
}

uint8_t ToByte(float part)
{
    // The clamp must come before the cast, because converting a float that does not fit the byte
    // is undefined. Adding a half rounds to the nearest value, so 0.5 becomes 128.
    return uint8_t(std::clamp(part, 0.0F, 1.0F) * 255 + 0.5F);
}

void Write(uint8_t* pixel, const Colour& colour)
{
    pixel[0] = ToByte(colour.r);
    pixel[1] = ToByte(colour.g);
    pixel[2] = ToByte(colour.b);
    pixel[3] = ToByte(colour.a);
}

float CoverAt(const GlyphShape& shape, int x, int y)
{
    if (x < 0 || y < 0 || x >= shape.width || y >= shape.height)
        return 0;
    return float(shape.cover[size_t(y) * size_t(shape.width) + size_t(x)]) / 255;
}

// Spreads the cover over a square around each pixel; three times over looks round.
GlyphShape Blur(const GlyphShape& sharp, int radius)
{
    GlyphShape shape;
    // Three passes reach three radii beyond the sharp shape, and the shape needs that much room on
    // every side.
    const int border = 3 * radius;
    shape.width = sharp.width + 2 * border;
    shape.height = sharp.height + 2 * border;
    shape.left = sharp.left - border;
    shape.top = sharp.top + border;
    // The vector starts at zero, so the loop fills only the middle and the border stays clear.
    std::vector<float> cover(size_t(shape.width) * size_t(shape.height));
    for (int y = 0; y < sharp.height; ++y)
        for (int x = 0; x < sharp.width; ++x)
            cover[size_t(y + border) * size_t(shape.width) + size_t(x + border)] = CoverAt(sharp, x, y);

    std::vector<float> line;
    // Handles rows and columns alike: one step leads to the start of the next line, the other to
    // the next pixel within a line. All passes over the rows may come before those over the
    // columns, because the two directions of a box blur are independent.
    const auto blurLines = [&](int lines, int length, size_t toNextLine, size_t toNext) {
        line.resize(size_t(length));
        for (int i = 0; i < lines; ++i) {
            float* first = cover.data() + size_t(i) * toNextLine;
            for (int pass = 0; pass < 3; ++pass) {
                for (int at = 0; at < length; ++at)
                    line[size_t(at)] = first[size_t(at) * toNext];
                float sum = 0;
                // A running sum over 2 * radius + 1 pixels, which enters the line at -radius so
                // that it is complete at pixel 0. With radius 1, a lone 1 becomes three thirds
                // after one pass, and 1, 2, 3, 2, 1 ninths after two.
                for (int at = -radius; at < length; ++at) {
                    sum += at + radius < length ? line[size_t(at + radius)] : 0;
                    sum -= at - radius > 0 ? line[size_t(at - radius - 1)] : 0;
                    if (at >= 0)
                        first[size_t(at) * toNext] = sum / float(2 * radius + 1);
                }
            }
        }
    };
    blurLines(shape.height, shape.width, size_t(shape.width), 1);
    blurLines(shape.width, shape.height, 1, size_t(shape.width));

    // Rounding to bytes happens once, after all passes, so the error does not add up.
    shape.cover.reserve(cover.size());
    for (const float part : cover)
        shape.cover.push_back(ToByte(part));
    return shape;
}

struct Layer {
    GlyphShape shape;
    Colour colour;
};

}

GlyphPicture DrawFace(const Font& font, char32_t letter, int pixelSize, const Gradient& gradient)
{
    const GlyphShape shape = font.Draw(letter, pixelSize);
    GlyphPicture picture;
    if (shape.cover.empty())
        return picture;
    picture.pixels = render::Pixels(shape.width + 2, shape.height + 2);
    picture.left = shape.left - 1;
    picture.top = shape.top + 1;
    for (int y = 0; y < picture.pixels.height; ++y) {
        const float height = float(picture.top - y) - 0.5F; // over the base line
        // The top of a capital is at 0 and the base line at 1. For pixel size 50 a capital is 36
        // high, so a height of 18 gives 0.5.
        const Colour row =
            gradient.empty() ? Colour() : At(gradient, 1 - height / (capitals * float(pixelSize)));
        // The shape is shifted by one pixel, so the outermost columns and rows sample outside it
        // and become the clear ring.
        for (int x = 0; x < picture.pixels.width; ++x)
            Write(picture.pixels.At(x, y), row * Colour{1, 1, 1, CoverAt(shape, x - 1, y - 1)});
    }
    return picture;
}

GlyphPicture DrawBacking(const Font& font, char32_t letter, int pixelSize, const Material& material,
                         float scale)
{
    const int outline = int(std::lround(material.outline * scale));
    std::vector<Layer> layers; // from the back
    if (material.glow > 0) {
        const int radius = int(std::lround(material.glow * scale));
        // A radius of 8 widens the letter by 2 more pixels and blurs with radius 2. Small radii
        // still blur by 1.
        layers.push_back({Blur(font.Draw(letter, pixelSize, outline + radius / 3), std::max(1, radius / 4)),
                          material.glowColour});
    }
    if (material.shadow != 0) {
        layers.push_back({font.Draw(letter, pixelSize, outline), material.shadowColour});
        layers.back().shape.top -= int(std::lround(material.shadow * scale));
    }
    if (outline > 0)
        layers.push_back({font.Draw(letter, pixelSize, outline), material.outlineColour});

    GlyphPicture picture;
    int right = 0, bottom = 0; // y is up
    for (const auto& [shape, colour] : layers) {
        // One mask without cover discards the whole picture, so the bounds come from real shapes
        // only.
        if (shape.cover.empty())
            return {};
        // The first layer sets the bounds outright. Merging it with the initial zeros would
        // stretch the picture to the pen.
        const bool isFirst = &shape == &layers.front().shape;
        picture.left = isFirst ? shape.left : std::min(picture.left, shape.left);
        picture.top = isFirst ? shape.top : std::max(picture.top, shape.top);
        right = isFirst ? shape.left + shape.width : std::max(right, shape.left + shape.width);
        bottom = isFirst ? shape.top - shape.height : std::min(bottom, shape.top - shape.height);
    }
    // Must come before the loop below, which takes the front layer.
    if (layers.empty())
        return picture;
    --picture.left;
    ++picture.top;
    // The left and top edges already include the ring, so only the right and bottom ones are added
    // here. A shape from 2 to 12 gives 12 + 1 - 1 = 12 columns.
    picture.pixels = render::Pixels(right + 1 - picture.left, picture.top - bottom + 1);
    for (int y = 0; y < picture.pixels.height; ++y)
        for (int x = 0; x < picture.pixels.width; ++x) {
            // Clear pixels have the colour of what lies at the edge, which shows in blended neighbours.
            Colour sum = layers.front().colour;
            sum.a = 0;
            for (const auto& [shape, colour] : layers) {
                // Converts a picture pixel to one of the layer. With the picture's top at 11 and
                // the layer's at 7, row 4 of the picture is row 0 of the layer.
                const float cover =
                    colour.a * CoverAt(shape, x + picture.left - shape.left, y + shape.top - picture.top);
                const float alpha = cover + sum.a * (1 - cover);
                // Where nothing lies below either, alpha is zero and must not become the divisor.
                if (cover <= 0)
                    continue;
                // Over a clear pixel this is 1, so the layer's colour replaces the initial one;
                // over an opaque pixel it equals the cover.
                const float part = cover / alpha;
                const auto mix = [part](float below, float above) { return below + (above - below) * part; };
                sum = {mix(sum.r, colour.r), mix(sum.g, colour.g), mix(sum.b, colour.b), alpha};
            }
            Write(picture.pixels.At(x, y), sum);
        }
    return picture;
}

}
