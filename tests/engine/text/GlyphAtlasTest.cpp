/*
 * Draws marked-up text through the glyph atlas into a window and reads the pixels back, to see
 * where letters, outlines, shadows and gradients end up. Draw lays the text out in units, scales
 * the meshes to pixels and cuts out the picture; Ink finds a colour in it and gives its bounds in
 * units, so that one expectation serves several scales. Units count upwards from the lower left
 * corner and pixels downwards from the upper left, so both turn the y axis round.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/render/Window.h"

#include "TextFixture.h"

namespace engine::text {

class GlyphAtlasTest : public TextFixture {
protected:
    static constexpr int size = 100;

    // Draws into an image of 100 x 100 units whose lower left corner is the origin.
    render::Pixels Draw(const std::string& text, float scale, const Colour& colour = {})
    {
        // The box has its left edge at 10 and its top at 80; the tests reckon from these two.
        const TextLayout layout(Read(text), {.rect = {10, 20, 80, 60}});
        auto& painter = m_window.GetPainter();
        painter.Clear({0, 0, 0, 255});
        for (TextMesh& part : m_atlas.Draw(layout, colour, scale)) {
            // At scale 2 a vertex at a height of 80 units lands (100 - 80) * 2 = 40 pixels below
            // the top.
            for (render::Vertex& vertex : part.mesh.vertices)
                vertex.position = {vertex.position.x * scale, (size - vertex.position.y) * scale};
            painter.Draw(part.texture.get(), part.mesh);
        }
        return render::Crop(painter.Read(), {0, 0, int(size * scale), int(size * scale)});
    }

    // Where there is more than a little of a colour (0 red, 1 green, 2 blue), in units.
    static Rect Ink(render::Pixels pixels, int part, float scale)
    {
        // The bounds start inside out, so the first pixel found sets all four. Without one the
        // width comes out negative and no expectation holds. Right and bottom lie one past the
        // last pixel: rows 40 to 111 at scale 2 give y = 100 - 112 / 2 = 44 and a height of 36.
        int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x)
                if (pixels.At(x, y)[part] > 100) {
                    left = std::min(left, x);
                    right = std::max(right, x + 1);
                    top = std::min(top, y);
                    bottom = std::max(bottom, y + 1);
                }
        return {float(left) / scale, size - float(bottom) / scale, float(right - left) / scale,
                float(bottom - top) / scale};
    }

    render::Window m_window{{.title = "", .width = 2 * size, .height = 2 * size, .vsync = false}};
    // Declared after the window, since it is built with the window's painter and must be destroyed
    // first.
    GlyphAtlas m_atlas{m_window.GetPainter()};
};

TEST_F(GlyphAtlasTest, LettersStandOnTheBaseLineAtEveryScale)
{
    m_base.size = 50;
    const float baseLine = 80 - m_base.font->Ascent() * 50;
    for (const float scale : {0.7F, 1.0F, 1.9F}) {
        const Rect ink = Ink(Draw("H", scale), 0, scale);
        // The tolerance is one pixel, which is more units the smaller the scale: about 1.4 at 0.7.
        EXPECT_NEAR(ink.y, baseLine, 1 / scale) << scale;
        EXPECT_NEAR(ink.height, 36, 1.5F / scale) << scale;
        EXPECT_NEAR(ink.Centre().x, 10 + m_base.font->Advance(U'H') * 25, 1 / scale) << scale;
    }
}

TEST_F(GlyphAtlasTest, OutlineAndShadowLieBelowAllLetters)
{
    Material& material = m_style.materials["rim"];
    material.outline = 4;
    material.outlineColour = {1, 0, 0};
    m_base.size = 50;
    m_base.material = &material;
    // The negative spacing pushes the second letter over the first. The point checked lies 18.5
    // above the base line, about half the height of the letter, where its bar is. Full green there
    // means that the rims are drawn before all faces, not letter by letter.
    render::Pixels pixels = Draw("<cspace=-20>HH", 2, {0, 1, 0});
    // The rim of the second letter crosses the bar of the first.
    const Vector2 bar{28, 80 - m_base.font->Ascent() * 50 + 18.5F};
    EXPECT_EQ(pixels.At(int(bar.x * 2), int((size - bar.y) * 2))[1], 255);
    const Rect face = Ink(pixels, 1, 2);
    const Rect rim = Ink(pixels, 0, 2);
    EXPECT_NEAR(rim.x, face.x - 4, 0.6F);
    EXPECT_NEAR(rim.y, face.y - 4, 0.6F);
    EXPECT_NEAR(rim.Right(), face.Right() + 4, 0.6F);
    EXPECT_NEAR(rim.Top(), face.Top() + 4, 0.6F);

    material.outline = 0;
    material.shadow = 5;
    material.shadowColour = {0, 0, 1};
    // The material was changed in place, so the glyphs drawn with its old look have to go first.
    m_atlas.Clear();
    pixels = Draw("<cspace=-20>HH", 2, {0, 1, 0});
    EXPECT_NEAR(Ink(pixels, 2, 2).y, face.y - 5, 0.6F);
}

TEST_F(GlyphAtlasTest, ColoursAndGradients)
{
    const auto tint = [this](std::string_view text, const Colour& colour) {
        return m_atlas.Draw({Read(text), {}}, colour, 1).at(0).mesh.vertices.at(0).tint;
    };
    // An alpha of 0.2 gives 51 of 255. With a tag the two alphas are multiplied: 128 * 0.2 is
    // 25.6, rounded to 26.
    EXPECT_EQ(tint("a", {0, 1, 0, 0.2F}), (render::Tint{0, 255, 0, 51}));
    // The label's fading holds for all its letters.
    EXPECT_EQ(tint("<color=#ff000080>a", {0, 1, 0, 0.2F}), (render::Tint{255, 0, 0, 26}));
    // A gradient replaces the colour.
    EXPECT_EQ(tint("<material=\"gold 2\">a", {0, 1, 0, 0.2F}), (render::Tint{255, 255, 255, 51}));

    m_base.size = 50;
    render::Pixels gold = Draw("<material=\"gold 2\">I", 2);
    // Both ends of the gradient have full red, so the red part shows the whole letter, while blue
    // falls from 1 at the top to 0 at the foot.
    const Rect ink = Ink(gold, 0, 2);
    const auto blueAt = [&](float height) {
        return gold.At(int(ink.Centre().x * 2), int((size - ink.y - ink.height * height) * 2))[2];
    };
    EXPECT_GT(blueAt(0.9F), 200);
    EXPECT_LT(blueAt(0.1F), 50);
}

TEST_F(GlyphAtlasTest, LabelsShareOneTexture)
{
    const auto first = m_atlas.Draw({Read("some text"), {}}, {}, 1);
    const auto second = m_atlas.Draw({Read("<size=77><b>other"), {}}, {}, 1.5F);
    // The checks below read the first element, so an empty list has to end the test here.
    ASSERT_EQ(first.size(), 1);
    ASSERT_EQ(second.size(), 1);
    EXPECT_EQ(first[0].texture, second[0].texture);
    EXPECT_TRUE(m_atlas.Draw({Read("<size=0>none"), {}}, {}, 1).empty());
}

}
