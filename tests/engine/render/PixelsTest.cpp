/*
 * Takes pictures through files and back: pixels with known values are saved as PNG or JPEG, read
 * again from memory and compared. Damaged input must end in an Error, and cropping and scaling are
 * checked by the column and row numbers that the pixels carry.
 */
#include "engine/render/Pixels.h"

#include "engine/core/Error.h"

#include <SDL_image.h>

#include <fstream>
#include <sstream>

using namespace engine;
using namespace engine::render;

namespace {

std::string FileContent(const std::filesystem::path& path)
{
    std::ostringstream content;
    content << std::ifstream(path, std::ios::binary).rdbuf();
    return content.str();
}

// Red counts the columns, green the rows.
Pixels Numbered(int width, int height)
{
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            pixels.At(x, y)[0] = uint8_t(x);
            pixels.At(x, y)[1] = uint8_t(y);
            pixels.At(x, y)[3] = 255;
        }
    }
    return pixels;
}

}

TEST(Pixels, ReadWhatWasSavedAndRefuseWhatIsDamaged)
{
    auto path = std::filesystem::path(testing::TempDir()) / "numbered.png";
    Pixels pixels = Numbered(30, 20);
    SavePng(pixels, path);
    std::string file = FileContent(path);

    Pixels read = ReadImage(file);
    EXPECT_EQ(read.width, 30);
    EXPECT_EQ(read.bytes, pixels.bytes);

    // The first 60 bytes keep the header whole but cut off the image data.
    EXPECT_THROW(ReadImage(file.substr(0, 60)), Error);
    EXPECT_THROW(ReadImage(""), Error);
    EXPECT_THROW(ReadImage("<html>Not found</html>, and some more text"), Error);
    // The width follows 8 bytes of signature and 8 of chunk length and type, with its highest byte
    // first. The length 4 is needed because the text holds zero bytes.
    file.replace(16, 4, "\x00\x01\x00\x00", 4); // claims to be 65536 wide
    EXPECT_THROW(ReadImage(file), Error);
}

TEST(Pixels, ReadJpeg)
{
    auto path = std::filesystem::path(testing::TempDir()) / "picture.jpg";
    Pixels pixels = Numbered(40, 24);
    // The surface borrows the bytes, so pixels must live until it has been saved.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        pixels.bytes.data(), pixels.width, pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
    ASSERT_EQ(IMG_SaveJPG(surface, path.c_str(), 95), 0);
    SDL_FreeSurface(surface);

    Pixels read = ReadImage(FileContent(path));
    ASSERT_EQ(read.width, 40);
    ASSERT_EQ(read.height, 24);
    // JPEG loses precision, hence the tolerance, and has no alpha, so the picture must come out
    // opaque.
    EXPECT_NEAR(read.At(35, 10)[0], 35, 6);
    EXPECT_EQ(read.At(35, 10)[3], 255);

    std::string withFilm = FileContent(path);
    for (int i = 0; i < 100; ++i)
        withFilm += "\xFF\xDA"; // A film behind a photo holds the marker of a scan by chance.
    EXPECT_EQ(ReadImage(withFilm).bytes, read.bytes);
}

TEST(Pixels, ReadPngWithATransparentPaletteColour)
{
    const auto path = std::filesystem::path(testing::TempDir()) / "palette.png";
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 8, SDL_PIXELFORMAT_INDEX8);
    // A new surface is filled with zeros, so its only pixel shows colour 0 of the palette.
    surface->format->palette->colors[0] = {200, 0, 0, 100};
    ASSERT_EQ(IMG_SavePNG(surface, path.c_str()), 0);
    SDL_FreeSurface(surface);
    EXPECT_EQ(ReadImage(FileContent(path)).bytes, (std::vector<uint8_t>{200, 0, 0, 100}));
}

TEST(Pixels, CropAndScaleTakeNearestPixels)
{
    // Only 5 columns and 5 rows are left from (25, 15) on, so the part is cut down to them.
    Pixels part = Crop(Numbered(30, 20), {25, 15, 10, 10});
    ASSERT_EQ(part.width, 5);
    ASSERT_EQ(part.height, 5);
    // Three times as wide and twice as high: (14, 9) comes from (4, 4) of the part, which is (29,
    // 19) of the whole.
    Pixels large = Scale(part, 15, 10);
    EXPECT_EQ(large.At(14, 9)[0], 29);
    EXPECT_EQ(large.At(14, 9)[1], 19);
    EXPECT_EQ(large.At(2, 1)[0], 25);
    EXPECT_TRUE(Crop(part, {7, 0, 4, 4}).IsEmpty());
}
