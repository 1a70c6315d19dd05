/*
 * Checks cropping, rescaling, overlaying and rotating on pictures of a few pixels. Image turns
 * rows of letters into pixels and RowsOf turns a result back into letters, so that the expected
 * pictures can be read as drawings.
 */
#include "common/social/ShareImages.h"

namespace {

using namespace common;
using Rows = std::vector<std::string>; // from the top; a letter is an opaque colour, a dot is transparent

// The letter goes into the red channel. Dots are left as Pixels creates them, which has to be
// transparent. There must be a first row, and no row may be shorter than it.
Pixels Image(const Rows& rows, uint8_t alpha = 255)
{
    Pixels image(int(rows[0].size()), int(rows.size()));
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (const char letter = rows[size_t(y)][size_t(x)]; letter != '.')
                std::ranges::copy(std::array<uint8_t, 4>{uint8_t(letter), 0, 0, alpha}, image.At(x, y));
    return image;
}

// A pixel shows its letter at any alpha but 0, so a change from 128 to 255 would not be seen here.
Rows RowsOf(const Pixels& image)
{
    Rows rows(size_t(image.height));
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            rows[size_t(y)] += image.At(x, y)[3] ? char(image.At(x, y)[0]) : '.';
    return rows;
}

TEST(ShareImages, ACropCountsFromTheBottomAndStaysInside)
{
    const Pixels source = Image({"abc", "def", "ghi"});
    // The left edge of -4 moves to 0, and height 0 is the bottom row. In the next case the corner
    // (2, 9) moves back to (1, 1), where a square of 2 still fits.
    EXPECT_EQ(RowsOf(CropImage(source, 2, 1, -4, 0)), Rows{"gh"});
    EXPECT_EQ(RowsOf(CropImage(source, 2, 2, 2, 9)), (Rows{"bc", "ef"}));
    EXPECT_EQ(RowsOf(CropImage(source, 0, 7, 1, 1)), RowsOf(source));
}

TEST(ShareImages, RescalingFillsEveryRow)
{
    Pixels point = Image({"ab", "cd"});
    TextureScale::Point(point, 4, 22);
    // Two rows become 22, so each fills 11.
    Rows expected(11, "aabb");
    expected.resize(22, "ccdd");
    EXPECT_EQ(RowsOf(point), expected);

    Pixels bilinear = Image({"ai"});
    TextureScale::Bilinear(bilinear, 4, 1);
    // The source position moves by a quarter of the way for each pixel: 'a' is 97 and 'i' is 105,
    // so the steps are 2 and 'i' itself is not reached.
    EXPECT_EQ(RowsOf(bilinear), Rows{"aceg"});
}

TEST(ShareImages, AnOverlayIsPlacedClippedAndNeverBlended)
{
    using Horizontal = OverlayPlacement::Horizontal;
    using Vertical = OverlayPlacement::Vertical;
    const Pixels base = Image({"ooo", "ooo", "ooo"});
    // In the second case the overlay starts one row above the picture and loses its first row. In
    // the third the base is first scaled to the overlay with its margins, 2 + 1 wide and 2 + 2
    // high.
    const std::pair<OverlayPlacement, Rows> cases[] = {
        {{.horizontal = Horizontal::Left, .vertical = Vertical::Top, .topMargin = 1}, {"ooo", "aoo", "bco"}},
        {{.horizontal = Horizontal::Right, .vertical = Vertical::Bottom, .bottomMargin = 2},
         {"obc", "ooo", "ooo"}},
        {{.horizontal = Horizontal::Left,
          .vertical = Vertical::Top,
          .bottomMargin = 2,
          .rightMargin = 1,
          .fitsBaseToOverlay = true},
         {"aoo", "bco", "ooo", "ooo"}},
    };
    for (const auto& [placement, expected] : cases)
        EXPECT_EQ(RowsOf(Overlay(base, Image({"a.", "bc"}, 128), placement)), expected);
    // An alpha of 128 replaces the base pixel and 127 leaves it as it was.
    EXPECT_EQ(RowsOf(Overlay(base, Image({"a"}, 127), {})), RowsOf(base));
}

TEST(ShareImages, ARotationPadsToASquareAndTurnsAnticlockwise)
{
    const Pixels source = Image({"aaa", "aaa", "zzz", "zzz"});
    EXPECT_EQ(RowsOf(ImageRotator::SetRotate(source, 0)),
              (Rows{"......", "..aaa.", "..aaa.", "..zzz.", "..zzz.", "......"}));
    EXPECT_EQ(RowsOf(ImageRotator::SetRotate(source, 90))[2], "..aazz");
    // The side is the diagonal, made even: 6 by 8 gives 10, while 3 by 4 gives 5 and so 6 above.
    EXPECT_EQ(ImageRotator::SetRotate(Pixels(6, 8), 30).width, 10);
}

}
