/*
 * Scales, rotates, crops and overlays images pixel by pixel. Read and Write translate coordinates
 * that count from the lower left into the image's rows, which count from the top, and tolerate
 * positions outside the image; the other helpers build on them. Scaling spreads rows over threads
 * and swaps the result in when all are done. Rotation samples an enlarged copy made by Scale2x and
 * Enlarge. Overlay may rescale both of its images before it copies pixels.
 */
#include "common/social/ShareImages.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <thread>

namespace common {

namespace {

using Rgba = std::array<uint8_t, 4>;

bool Contains(const Pixels& image, int x, int y)
{
    return x >= 0 && y >= 0 && x < image.width && y < image.height;
}

// Outside the image everything is transparent black.
Rgba Read(const Pixels& image, int x, int y)
{
    Rgba pixel{};
    // Turns the row round: in an image 10 high, y = 0 is row 9 in memory.
    if (Contains(image, x, y))
        std::memcpy(pixel.data(), image.At(x, image.height - 1 - y), pixel.size());
    return pixel;
}

// Pixels outside are dropped, so Overlay can lay an image across the base's edge without clipping
// it first.
void Write(Pixels& image, int x, int y, const Rgba& pixel)
{
    if (Contains(image, x, y))
        std::memcpy(image.At(x, image.height - 1 - y), pixel.data(), pixel.size());
}

// Blends the four pixels around a point, each channel by itself, alpha included. The position must
// not be negative, since the conversion to int cuts towards zero.
Rgba Interpolate(const Pixels& image, double x, double y)
{
    const int left = int(x);
    const int bottom = int(y);
    const Rgba corners[] = {Read(image, left, bottom), Read(image, left + 1, bottom),
                            Read(image, left, bottom + 1), Read(image, left + 1, bottom + 1)};
    Rgba pixel;
    for (size_t i = 0; i < pixel.size(); ++i) {
        const double lower = std::lerp(double(corners[0][i]), double(corners[1][i]), x - left);
        const double upper = std::lerp(double(corners[2][i]), double(corners[3][i]), x - left);
        pixel[i] = uint8_t(std::lround(std::lerp(lower, upper, y - bottom)));
    }
    return pixel;
}

// --- edge-aware doubling of an image's size

int Distance(const Rgba& a, const Rgba& b)
{
    // Alpha doesn't count, so transparent black and opaque black are the same here.
    return std::abs(a[0] - b[0]) + std::abs(a[1] - b[1]) + std::abs(a[2] - b[2]);
}

// The four pixels that one pixel becomes.
struct Block {
    Rgba lowerLeft;
    Rgba lowerRight;
    Rgba upperLeft;
    Rgba upperRight;
};

// The pixel is e, and its neighbours are    a b c
//                                           d e f
//                                           g h i
Block Enlarge(const Pixels& image, int x, int y)
{
    const auto at = [&](int right, int up) { return Read(image, x + right, y + up); };
    const Rgba a = at(-1, 1), b = at(0, 1), c = at(1, 1);
    const Rgba d = at(-1, 0), e = at(0, 0), f = at(1, 0);
    const Rgba g = at(-1, -1), h = at(0, -1), i = at(1, -1);
    // Whether two neighbours are at least as close to each other as either is to e.
    const auto similar = [&](const Rgba& p, const Rgba& q) {
        return Distance(p, q) <= std::min(Distance(p, e), Distance(q, e));
    };
    const auto differs = [&](const Rgba& p) { return Distance(p, e) != 0; };

    // A pixel that differs from its four side neighbours stays whole if two opposite corners are
    // alike and the other two differ from it. Rounding would eat into such a dot or thin line.
    const bool isAlone =
        differs(d) && differs(h) && differs(f) && differs(b) &&
        ((similar(a, i) && differs(g) && differs(c)) || (similar(g, c) && differs(i) && differs(a)));
    // If the neighbours on opposite sides are alike, no stair's corner runs through this pixel,
    // and it is simply repeated.
    if (similar(d, f) || similar(b, h) || isAlone)
        return {e, e, e, e};
    // A quarter takes a neighbour's colour where the two sides next to it are alike and the corner
    // between them isn't e's colour. For a white e with d, g and h black and the rest white, only
    // the lower left quarter turns black, which rounds the stair. If g were white, e would
    // continue diagonally and stay whole.
    return {.lowerLeft = similar(d, h) && differs(g) ? d : e,
            .lowerRight = similar(h, f) && differs(i) ? h : e,
            .upperLeft = similar(b, d) && differs(a) ? b : e,
            .upperRight = similar(b, f) && differs(c) ? f : e};
}

// Pixel (x, y) becomes the square from (2x, 2y) to (2x + 1, 2y + 1). Pixels at the border are
// compared with transparent black.
Pixels Scale2x(const Pixels& image)
{
    Pixels doubled(2 * image.width, 2 * image.height);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const Block block = Enlarge(image, x, y);
            Write(doubled, 2 * x, 2 * y, block.lowerLeft);
            Write(doubled, 2 * x + 1, 2 * y, block.lowerRight);
            Write(doubled, 2 * x, 2 * y + 1, block.upperLeft);
            Write(doubled, 2 * x + 1, 2 * y + 1, block.upperRight);
        }
    }
    return doubled;
}

}

void TextureScale::ThreadedScale(Pixels& tex, int newWidth, int newHeight, bool useBilinear)
{
    if (newWidth < 1 || newHeight < 1)
        throw ArgumentError("an image needs at least one pixel");
    // The result gets its own image, because all threads still read the old one.
    Pixels scaled(newWidth, newHeight);
    // The coordinates are 64 bits wide so that the products with the image's size don't overflow.
    const auto sample = [&](int64_t x, int64_t y) {
        // Scaling a width of 4 to 8, x = 5 samples 5 * 3 / 8 = 1.875 here and pixel 5 * 4 / 8 = 2
        // without blending. With size - 1 as the factor, the right and upper neighbours stay
        // inside, or have no weight if the image is one pixel wide or high.
        if (useBilinear)
            return Interpolate(tex, double(x * (tex.width - 1)) / newWidth,
                               double(y * (tex.height - 1)) / newHeight);
        return Read(tex, int(x * tex.width / newWidth), int(y * tex.height / newHeight));
    };
    // The number of cores may be reported as 0, which becomes 1, and there are never more workers
    // than rows.
    const int workers = std::clamp(int(std::thread::hardware_concurrency()), 1, newHeight);
    // Each slice ends where the next begins, so no row is skipped or written by two threads. Ten
    // rows for four workers are split at 2, 5 and 7.
    const auto work = [&](int slice) {
        for (int y = newHeight * slice / workers; y < newHeight * (slice + 1) / workers; ++y)
            for (int x = 0; x < newWidth; ++x)
                Write(scaled, x, y, sample(x, y));
    };
    {
        // The jthreads join when this block ends. That must happen before the result is moved into
        // tex, which they read.
        std::vector<std::jthread> threads;
        for (int slice = 1; slice < workers; ++slice)
            threads.emplace_back(work, slice);
        // The calling thread does the first slice itself.
        work(0);
    }
    tex = std::move(scaled);
}

Pixels ImageRotator::SetRotate(const Pixels& source, float degrees)
{
    // The side is the diagonal, rounded after adding a half and then made even, so that it has an
    // exact half. For 10 by 10 the diagonal is 14.14, which gives 15 and then 16.
    int size = int(std::nearbyint(std::hypot(source.width, source.height) + 0.5));
    size += size % 2;
    const int middle = size / 2;

    // Only the image is upscaled, not its padding, and the third doubling is done just for the sampled
    // pixels.
    const Pixels fourfold = Scale2x(Scale2x(source));
    // The loop goes over the target's pixels and looks up where each came from, so it turns
    // backwards. At 90 degrees the pixel 5 above the middle is read from 5 to the right of it,
    // which is an anticlockwise turn.
    const double angle = -degrees * std::numbers::pi / 180;
    const auto sine = float(std::sin(angle));
    const auto cosine = float(std::cos(angle));
    Pixels rotated(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const auto dx = float(x - middle);
            const auto dy = float(y - middle);
            const int sourceX = source.width / 2 + int(cosine * dx - sine * dy);
            const int sourceY = source.height / 2 + int(sine * dx + cosine * dy);
            // Each source pixel is a block of 4 by 4 in the fourfold image and of 8 by 8 after the
            // last doubling. For sourceX = 3 pixel 14 is enlarged, and its lower left quarter is
            // column 28, in the middle of the block from 24 to 31.
            if (Contains(source, sourceX, sourceY))
                Write(rotated, x, y, Enlarge(fourfold, 4 * sourceX + 2, 4 * sourceY + 2).lowerLeft);
        }
    }
    return rotated;
}

Pixels CropImage(const Pixels& source, int width, int height, int xOffset, int yOffset)
{
    if (width < 1 || width > source.width)
        width = source.width;
    if (height < 1 || height > source.height)
        height = source.height;
    // The size is corrected first, so the upper limit can't be negative. In a source 100 wide, a
    // crop of 40 at offset 80 moves to 60.
    const int left = std::clamp(xOffset, 0, source.width - width);
    const int bottom = std::clamp(yOffset, 0, source.height - height);
    // Crop wants the distance from the top: with a source 100 high, a height of 30 and bottom at
    // 10, that is 60.
    return engine::render::Crop(source, {left, source.height - height - bottom, width, height});
}

Pixels Overlay(Pixels base, Pixels overlay, const OverlayPlacement& placement)
{
    // The overlay gets its size first, since the base's new size and both positions depend on it.
    if (placement.overlaySize)
        TextureScale::Point(overlay, placement.overlaySize->width, placement.overlaySize->height);
    if (placement.fitsBaseToOverlay) {
        const int width = placement.leftMargin + overlay.width + placement.rightMargin;
        const int leastHeight = placement.topMargin + overlay.height + placement.bottomMargin;
        // The base keeps its proportions unless it would be too low for the overlay. A base of 100
        // by 50 under an overlay of 180 by 120, with margins of 10, would become 200 by 100 but is
        // stretched to 200 by 140.
        TextureScale::Point(base, width, std::max(width * base.height / base.width, leastHeight));
    }

    // In the order of the enumerations.
    const int lefts[] = {placement.leftMargin, base.width / 2 - overlay.width / 2,
                         base.width - placement.rightMargin - overlay.width};
    // Margins count only on the side to which the overlay is aligned; the middle ignores them. At
    // the top of a base 819 high, with a margin of 170, an overlay 400 high starts at 249.
    const int bottoms[] = {base.height - placement.topMargin - overlay.height,
                           base.height / 2 - overlay.height / 2, placement.bottomMargin};
    const int left = lefts[int(placement.horizontal)];
    const int bottom = bottoms[int(placement.vertical)];
    // The position is negative if the overlay is larger than the base allows; Write then drops
    // what lies outside.
    for (int y = 0; y < overlay.height; ++y)
        for (int x = 0; x < overlay.width; ++x)
            if (const Rgba pixel = Read(overlay, x, y); pixel[3] > 127)
                Write(base, left + x, bottom + y, pixel);
    return base;
}

}
