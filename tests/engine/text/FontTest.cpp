#include "engine/text/Font.h"

#include "support/ErrorText.h"

namespace engine::text {

TEST(FontTest, MissingFontSaysHowToMendIt)
{
    const std::string text = ErrorText([] { FindFontFile("NoSuchFont-Bold.ttf"); });
    EXPECT_NE(text.find("NoSuchFont-Bold.ttf"), std::string::npos);
    EXPECT_NE(text.find("fonts-lato"), std::string::npos);
    EXPECT_EQ(text.find('\n'), std::string::npos);
    // It opens, but reads as an empty file, so the fault lies in the content.
    EXPECT_THROW(Font("/dev/null"), Error);
}

TEST(FontTest, StandInHasTheLettersThatAreMissing)
{
    const auto standIn = std::make_shared<Font>(FindFontFile("DejaVuSans.ttf"));
    const Font font(FindFontFile("Caladea-Bold.ttf"), nullptr, standIn);
    EXPECT_EQ(&font.For(U'a'), &font);
    EXPECT_EQ(&font.For(U'א'), standIn.get());
    EXPECT_EQ(&font.For(0x10FFFD), &font); // no font has it
}

TEST(FontTest, TheSystemHasTheLettersOfOtherScripts)
{
    const Font font(FindFontFile("Lato-Medium.ttf"));
    constexpr char32_t armenian = 0x0531; // Lato lacks it, and DejaVu has it.
    const Font& other = font.For(armenian);
    EXPECT_NE(&other, &font);
    EXPECT_GT(other.Advance(armenian), 0.3F);
    // The same object comes back, so a reference from an earlier call stays good.
    EXPECT_EQ(&font.For(armenian), &other);
}

TEST(FontTest, PairsMoveTogether)
{
    for (const char* name : {"Lato-Medium", "Caladea-Bold"}) {
        const Font font(FindFontFile(std::string(name) + ".ttf"));
        // Kerning is a part of the font size: -0.03 brings the letters 3 pixels closer at size
        // 100.
        EXPECT_LT(font.Kerning(U'A', U'V'), -0.03F) << name;
        EXPECT_EQ(font.Kerning(U'1', U'1'), 0) << name;
        EXPECT_EQ(font.Kerning(U'a', U'\u00AD'), 0) << name; // a soft hyphen has no width
    }
}

TEST(FontTest, OutlineGrowsOnAllSides)
{
    const Font font(FindFontFile("Lato-Black.ttf"));
    for (const char32_t letter : {U'H', U'j', U'Å', U'.'}) {
        const GlyphShape plain = font.Draw(letter, 60);
        const GlyphShape outlined = font.Draw(letter, 60, 5);
        // An outline of 5 moves the left edge and the top outwards by 5 and adds 10 to the width
        // and the height. Sizes may be off by 2, since both edges are rounded.
        EXPECT_NEAR(outlined.left, plain.left - 5, 1);
        EXPECT_NEAR(outlined.top, plain.top + 5, 1);
        EXPECT_NEAR(outlined.width, plain.width + 10, 2);
        EXPECT_NEAR(outlined.height, plain.height + 10, 2);
    }
    const GlyphShape capital = font.Draw(U'H', 100);
    EXPECT_NEAR(capital.top, capital.height, 1); // it sits on the base line
    // A blank has no shape, which callers must expect.
    EXPECT_TRUE(font.Draw(U' ', 60).cover.empty());
}

}
