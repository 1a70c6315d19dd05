/*
 * Draws meshes through the painter of a real window, 480 by 270 pixels large, and judges the
 * result by the pixels that are read back. The tests of the fixture build textures and meshes,
 * hand them to Draw in the order in which they shall cover one another, and then look at single
 * pixels or sweep the whole picture. Meshes, clip rectangles and pixels share one coordinate
 * system, so a place in a mesh can be read at the same numbers. The last test needs no pixels,
 * only the order in which window and texture die.
 */
#include "engine/render/Window.h"

using namespace engine;
using namespace engine::render;

namespace {

class PainterTest : public testing::Test {
protected:
    static Mesh Square(float x, float y, float size, Tint tint)
    {
        // One coordinate lies just above 1, as rounding may leave it, so textured squares also
        // show that such an excess does no harm.
        return {{{{x, y}, tint, {0, 0}},
                 {{x + size, y}, tint, {1, 0}},
                 {{x + size, y + size}, tint, {1.0000002F, 1}},
                 {{x, y + size}, tint, {0, 1}}},
                {0, 1, 2, 0, 2, 3}};
    }
    Tint Read(int x, int y)
    {
        Pixels pixels = m_painter.Read();
        const uint8_t* pixel = pixels.At(x, y);
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }
    TexturePointer Plain(Tint colour)
    {
        Pixels pixels(4, 4);
        // Copying four bytes from the address of r relies on the channels of Tint lying next to
        // each other in the order of the pixel bytes.
        for (size_t at = 0; at < pixels.bytes.size(); at += 4)
            std::copy_n(&colour.r, 4, pixels.bytes.data() + at);
        return m_painter.MakeTexture(pixels);
    }
    // The left quarter is red.
    TexturePointer RedAndBlue()
    {
        Pixels pixels(4096, 16);
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x)
                std::copy_n(x < 1024 ? &red.r : &blue.r, 4, pixels.At(x, y));
        return m_painter.MakeTexture(pixels);
    }

    static constexpr Tint red{255, 0, 0, 255};
    static constexpr Tint blue{0, 0, 255, 255};
    static constexpr Tint white{};
    static constexpr Tint dim{0, 0, 0, 128};

    Window m_window{{"test", 480, 270, false}};
    // Refers into m_window, which must therefore be declared first.
    Painter& m_painter = m_window.GetPainter();
};

}

TEST_F(PainterTest, MeshesOfOneTextureGoTogetherAndKeepTheirOrder)
{
    auto first = Plain(red);
    auto second = Plain(blue);
    m_painter.Clear(white);
    m_painter.Draw(first.get(), Square(0, 0, 20, white));
    m_painter.Draw(first.get(), Square(30, 0, 20, white));
    m_painter.Draw(second.get(), Square(10, 0, 30, white));
    first.reset(); // still drawn
    m_painter.Draw(nullptr, Square(100, 0, 20, red));

    EXPECT_EQ(Read(5, 5), red);
    EXPECT_EQ(Read(15, 5), blue);
    EXPECT_EQ(Read(45, 5), red);
    EXPECT_EQ(Read(110, 5), red);
    EXPECT_EQ(Read(60, 5), white);
    // The two squares of the first texture make one batch, the blue one the second and the
    // untextured one the third. Merging must not move a mesh past another: blue covers red at x =
    // 15, while red stays visible at x = 45.
    EXPECT_EQ(m_painter.Batches(), 3);
}

TEST_F(PainterTest, ALargeUprightTriangleAloneShowsItsPartOfTheTexture)
{
    const auto texture = RedAndBlue();
    // The last corner has the largest texel coordinate, which is the one that overflows.
    m_painter.Draw(
        texture.get(),
        Mesh{{{{0, 0}, white, {0, 0}}, {{900, 0}, white, {1, 0}}, {{0, 900}, white, {0, 1}}}, {2, 0, 1}});
    // Across 900 pixels the red quarter ends at x = 225, so 100 lies in the red and 400 in the
    // blue.
    EXPECT_EQ(Read(100, 100), red);
    EXPECT_EQ(Read(400, 100), blue);
}

TEST_F(PainterTest, ALargeMirroredImageShowsItsTexture)
{
    const auto texture = RedAndBlue();
    Mesh mirrored = Square(-400, 0, 800, white);
    // The square runs from -400 to 400. Negated, its texture starts at x = 400 and runs to the
    // left, so x = 250 shows (400 - 250) / 800 = 0.19 of the width, which is red, and x = 150
    // shows 0.31, which is blue. The winding of the triangles is reversed as well.
    for (Vertex& vertex : mirrored.vertices)
        vertex.position.x = -vertex.position.x;
    m_painter.Draw(texture.get(), mirrored);
    EXPECT_EQ(Read(250, 100), red);
    EXPECT_EQ(Read(150, 100), blue);
}

TEST_F(PainterTest, ALargeMeshLeavesNoGap)
{
    const auto texture = Plain(red);
    m_painter.Clear(white);
    Mesh square = Square(0, 0, 400, white);
    square.vertices[3].position.x += 2; // so that it is no upright rectangle
    m_painter.Draw(texture.get(), square);

    const Pixels pixels = m_painter.Read();
    // Red has no blue in it and the white ground has 255, so the blue channel reveals a gap. The
    // sweep starts at 5, to the right of the slanted edge.
    for (int y = 5; y < pixels.height; y += 5)
        for (int x = 5; x < 395; x += 5)
            EXPECT_EQ(pixels.At(x, y)[2], red.b) << x << ", " << y;
}

TEST_F(PainterTest, ATranslucentMeshOfLargeAndSmallTrianglesHasNoSeam)
{
    // The hole of a dimmed screen leaves narrow triangles beside large ones.
    const Mesh layer{{{{0, 0}, dim, {0, 0}},
                      {{480, 0}, dim, {1, 0}},
                      {{480, 270}, dim, {1, 1}},
                      {{0, 270}, dim, {0, 1}},
                      {{259, 131}, dim, {0.5F, 0.5F}}},
                     {0, 1, 3, 1, 4, 3, 1, 2, 4, 4, 2, 3}};
    const auto texture = Plain(white);
    m_painter.Clear(white);
    m_painter.Draw(texture.get(), layer);

    const Pixels pixels = m_painter.Read();
    int wrong = 0;
    // A pixel covered twice would be darker than the corner and one left out would stay white. The
    // first channel is enough to tell.
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            wrong += *pixels.At(x, y) != *pixels.At(0, 0);
    EXPECT_EQ(wrong, 0);
}

TEST_F(PainterTest, ClipHoldsUntilItIsTakenOff)
{
    m_painter.Clear(white);
    m_painter.SetClip(PixelRect{10, 10, 10, 10});
    m_painter.Draw(nullptr, Square(0, 0, 100, red));
    // A clip of no width lets nothing through, unlike the empty argument below, which takes the
    // clip off.
    m_painter.SetClip(PixelRect{50, 50, 0, 10});
    m_painter.Draw(nullptr, Square(0, 0, 100, blue));
    m_painter.SetClip({});
    m_painter.Draw(nullptr, Square(80, 80, 10, blue));

    EXPECT_EQ(Read(15, 15), red);
    EXPECT_EQ(Read(25, 15), white);
    EXPECT_EQ(Read(52, 52), white);
    EXPECT_EQ(Read(85, 85), blue);
}

TEST_F(PainterTest, ASmallClipShowsItsPartOfAStretchedPanel)
{
    // Two corners and the edge between them, which stretches the last red texel and the first blue one.
    Mesh panel;
    // Two rows of four corners, numbered 0 to 3 and 4 to 7. The middle cell spreads texels 1023 to
    // 1025 over 400 pixels, so red meets blue at x = 240.
    for (const float y : {0.0F, 1.0F})
        for (const Vector2 column : {Vector2{0, 1022}, {40, 1023}, {440, 1025}, {480, 1026}})
            panel.vertices.push_back({{column.x, y * 200}, white, {column.y / 4096, y / 16}});
    for (const int cell : {0, 1, 2})
        for (const int corner : {0, 1, 5, 0, 5, 4})
            panel.indices.push_back(cell + corner);
    const auto texture = RedAndBlue();
    m_painter.Clear(white);
    // The clips at 35 and 435 lie across the inner columns at 40 and 440, the other two within the
    // middle cell on either side of the change of colour.
    for (const int x : {35, 200, 270, 435}) {
        m_painter.SetClip(PixelRect{x, 50, 10, 10});
        m_painter.Draw(texture.get(), panel);
    }
    m_painter.SetClip({});

    for (const int x : {35, 44, 200, 209})
        EXPECT_EQ(Read(x, 55), red) << x;
    for (const int x : {270, 279, 435, 444})
        EXPECT_EQ(Read(x, 55), blue) << x;
    for (const int x : {34, 45, 269, 280})
        EXPECT_EQ(Read(x, 55), white) << x;
}

TEST(Painter, TexturesMayOutliveTheWindow)
{
    TexturePointer texture;
    {
        Window window({"test", 480, 270, false});
        texture = window.GetPainter().MakeTexture(Pixels(4, 4));
    }
    // The window and its painter are gone by now, so letting go of the texture must not need them.
    texture.reset();
}
