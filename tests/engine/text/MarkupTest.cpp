/*
 * Checks how marked-up text becomes letters and spans of one look each. Tags that are understood
 * vanish and change the look of what follows; what isn't understood stays visible as it was typed,
 * so ordinary text with angle brackets survives. Expected looks refer to the fixture's base text
 * of size 30 and its small style.
 */
#include "TextFixture.h"

namespace engine::text {

using MarkupTest = TextFixture;

TEST_F(MarkupTest, ObeysTagsAndShowsEverythingElse)
{
    // A sprite leaves U+FFFC as its place among the letters. An index the sheet lacks leaves
    // nothing, but an unknown name leaves the tag as text. Each broken piece of UTF-8 becomes one
    // U+FFFD, a carriage return vanishes and a tab becomes a blank.
    const struct {
        std::string text;
        std::u32string shown;
    } cases[] = {
        {"LVL <b>27</b>", U"LVL 27"},
        {"<size=60 >A<sprite=1>", U"A\uFFFC"},
        {"<SIZE=50%>a</Size>", U"a"},
        {"<x>", U"<x>"},
        {"</x>", U"</x>"},
        {"a < b > c", U"a < b > c"},
        {"1 <2 and <b", U"1 <2 and <b"},
        {"<size=big>a", U"<size=big>a"},
        {"<b odd>a", U"<b odd>a"},
        {"<<b>>", U"<>"},
        {"<sprite index=0><sprite=7>", U"\uFFFC"}, // the sheet has no 7
        {"<sprite=wide><sprite=high>", U"\uFFFC<sprite=high>"},
        {Literal("<b>Al"), U"<b>Al"},
        {"<b>" + Literal("<b>\x02<b>") + "</b>!", U"<b><b>!"}, // the mark cannot be smuggled in
        {"\xD7\x90 \xC3( \xFF \xE2\x82", U"א �( � �"},
        {"a\r\n\tb", U"a\n b"},
        {"", U""},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(Read(text).letters, shown) << text;
    EXPECT_EQ(ReadPlain("<b>a", m_base).letters, U"<b>a");
}

TEST_F(MarkupTest, TagThatIsNotEndedHoldsToTheEnd)
{
    const StyledText text = Read("<size=60 >A<sprite=wide>");
    ASSERT_EQ(text.spans.size(), 2);
    EXPECT_EQ(text.spans[0].size, 60);
    EXPECT_EQ(text.spans[1].size, 60);
    EXPECT_EQ(text.spans[1].sprite->Name(), "wide");
}

TEST_F(MarkupTest, EndTagEndsTheLastOfItsName)
{
    // Percentages refer to the label's 30 and not to the 50 around them, so "a" has 60. The first
    // end tag returns to 50 for "b" and the last one to 30 for "d".
    const StyledText text = Read("<size=50><b><size=200%>a</size>b</b>c</size>d");
    ASSERT_EQ(text.spans.size(), 4);
    const Font* normal = m_base.font.get();
    const Font* bold = &m_base.font->Bold();
    ASSERT_NE(normal, bold);
    EXPECT_EQ(text.spans[0].size, 60); // of the label's own size
    EXPECT_EQ(text.spans[0].font, bold);
    EXPECT_EQ(text.spans[1].size, 50);
    EXPECT_EQ(text.spans[1].font, bold);
    EXPECT_EQ(text.spans[2].size, 50);
    EXPECT_EQ(text.spans[2].font, normal);
    EXPECT_EQ(text.spans[3].size, 30);
}

TEST_F(MarkupTest, TagsSetTheLook)
{
    const auto look = [this](const std::string& tags) { return Read(tags + "a").spans.back(); };
    EXPECT_EQ(look("<b><b>").font, &m_base.font->Bold());
    EXPECT_EQ(look("<color=#ff8000>").colour, (Colour{1, 128 / 255.0F, 0}));
    EXPECT_EQ(look("<color=Cream>").colour, (Colour{1, 1, 0.5F}));
    EXPECT_EQ(look("<color=white>").colour, Colour());
    EXPECT_EQ(look("<color=nosuch>").colour, std::nullopt);
    // An em is the font size, so -0.1 of 30 is -3.
    EXPECT_FLOAT_EQ(look("<cspace=-0.1em>").spacing, -3);

    const Material* gold = m_style.FindMaterial("Gold 2");
    const Span both = look("<font=\"caladea\" material=\"gold 2\">");
    EXPECT_EQ(both.font, m_style.fonts["Caladea"].get());
    EXPECT_EQ(both.material, gold);
    EXPECT_EQ(look("<material=\"GOLD 2\">").material, gold);
    // The end tag takes back the material along with the font.
    EXPECT_EQ(look("<font=\"Caladea\" material=\"Gold 2\"></font>").material, nullptr);
    EXPECT_EQ(look("<font=\"nosuch\">").font, m_base.font.get());
}

}
