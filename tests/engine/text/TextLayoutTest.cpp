/*
 * Checks where a text's lines, letters, sprites, strikes and carets are placed in a box. Lay reads
 * the markup and lays it out in one step; the tests then look at the result or let Seen turn it
 * into a string that shows order and line breaks together. Heights grow upwards, so a later line
 * has a smaller y. A box of width 0 sets no limit, and the base size is 30 unless a tag changes
 * it.
 */
#include "engine/text/TextLayout.h"

#include "TextFixture.h"

#include "engine/data/Format.h"
#include "engine/text/LineBreaker.h"

namespace engine::text {

class TextLayoutTest : public TextFixture {
protected:
    TextLayout Lay(std::string_view text, const TextBox& box) const { return {Read(text), box}; }

    // Returns the letters in visual order, line by line.
    static std::u32string Seen(const TextLayout& layout)
    {
        std::u32string seen;
        // Blanks have no placed letter, so "mm mm" on one line reads "mmmm". A pen lower than that
        // of the letter before means a new line; the first letter is left out, as nothing lies
        // before it.
        for (const PlacedLetter& letter : layout.Letters()) {
            if (&letter != &layout.Letters().front() && letter.pen.y < (&letter - 1)->pen.y)
                seen += U'/';
            seen += letter.letter;
        }
        return seen;
    }
};

TEST_F(TextLayoutTest, LongerTextIsHigherAtOnce)
{
    const TextBox box{.rect = {0, 0, 200, 0}};
    const TextLayout one = Lay("one line", box);
    const TextLayout two = Lay("this one needs two lines", box);
    EXPECT_EQ(one.Lines().size(), 1);
    EXPECT_EQ(two.Lines().size(), 2);
    EXPECT_GT(one.PreferredHeight(), 0);
    // A second line adds 36, which is 1.2 times the font size.
    EXPECT_NEAR(two.PreferredHeight() - one.PreferredHeight(), 36, 0.1);
    // The preferred width is that of the text without wrapping, so it may exceed the box.
    EXPECT_GT(two.PreferredWidth(), 200);
    EXPECT_EQ(Lay("", box).PreferredHeight(), 0);
}

TEST_F(TextLayoutTest, BreaksAtLineEndsBlanksAndInsideLongWords)
{
    // Blanks at a break vanish, even two of them. A word too long for a line starts on a new one
    // and is then split: "m mmmm" at 3.1 gives "m", "mmm" and "m". Each line takes at least one
    // letter, however narrow the box, or the breaking would never end.
    const struct {
        std::string text;
        float width; // in "m"
        std::u32string seen;
    } cases[] = {
        {"mm mm", 5, U"mmmm"},    {"mm mm", 4.2F, U"mm/mm"},    {"mm  mm mm", 4.2F, U"mm/mm/mm"},
        {"mm\nm m", 0, U"mm/mm"}, {"m mmmm", 3.1F, U"m/mmm/m"}, {"mmmm", 0.1F, U"m/m/m/m"},
    };
    const float unit = m_base.font->Advance(U'm') * m_base.size;
    for (const auto& [text, width, seen] : cases)
        EXPECT_EQ(Seen(Lay(text, {.rect = {0, 0, width * unit, 0}})), seen) << text << ' ' << width;
}

TEST_F(TextLayoutTest, FitsIntoItsOwnPreferredWidth)
{
    for (const std::string text :
         {"Your match with Aldous is still open.", "1,234,567 <b>AVATAR</b> To", "<sprite=1> 5K"}) {
        // Labels may be sized by this width, so rounding must not push the last word onto a second
        // line.
        const float width = Lay(text, {}).PreferredWidth();
        EXPECT_EQ(Lay(text, {.rect = {0, 0, width, 0}}).Lines().size(), 1) << text;
    }
}

TEST_F(TextLayoutTest, AlignsInItsBox)
{
    TextBox box{.rect = {-100, -50, 200, 100}};
    // Measured without the blank at the end. The lines below have one, and it must not shift them
    // when they are centred or set to the right.
    const float width = Lay("Aldous", box).PreferredWidth();
    EXPECT_EQ(Lay("Aldous ", box).Lines()[0].rect.x, -100);
    EXPECT_FLOAT_EQ(Lay("Aldous ", box).Lines()[0].rect.Top(), 50);
    box.horizontal = Horizontal::Centre;
    box.vertical = Vertical::Middle;
    EXPECT_NEAR(Lay("Aldous ", box).Lines()[0].rect.Centre().x, 0, 0.01);
    EXPECT_NEAR(Lay("Aldous ", box).Lines()[0].rect.Centre().y, 0, 0.01);
    box.horizontal = Horizontal::Right;
    box.vertical = Vertical::Bottom;
    EXPECT_NEAR(Lay("Aldous ", box).Lines()[0].rect.x, 100 - width, 0.01);
    EXPECT_NEAR(Lay("Aldous ", box).Lines()[0].rect.y, -50, 0.01);
}

TEST_F(TextLayoutTest, ShrinksUntilItFits)
{
    // The width and the height both limit the size; a text that fits keeps its 30.
    const TextBox box{.rect = {0, 0, 200, 80}, .overflow = Overflow::Shrink};
    EXPECT_EQ(Lay("short", box).Letters()[0].size, 30);
    const TextLayout layout = Lay("a text that would take four lines at its full size, not two", box);
    EXPECT_LT(layout.Letters()[0].size, 30);
    for (const TextLine& line : layout.Lines()) {
        EXPECT_LE(line.rect.width, 200.1);
        EXPECT_GE(line.rect.y, -0.1);
    }
    EXPECT_GT(layout.PreferredHeight(), 80); // that of the full size
    // Words are not split as long as a smaller size keeps them whole.
    EXPECT_EQ(Lay("Unbreakableness", box).Lines().size(), 1);
}

TEST_F(TextLayoutTest, CutsWhatWouldShrinkBelowTheSmallestSize)
{
    const std::string widest(20, 'W');
    for (const float size : {18.F, 22.F, 30.F, 68.F}) {
        const auto text = data::Format("<size={0}>{1}", size, widest);
        for (const float height : {30.F, 80.F}) {
            // Without wrapping only a smaller size can help, and twenty wide letters don't fit
            // even at the smallest. So the size ends at the limit or just above it, whatever it
            // was at first, and the rest is cut.
            const TextBox box{.rect = {0, 0, 120, height}, .overflow = Overflow::Shrink, .wrap = false};
            const TextLayout layout = Lay(text, box);
            EXPECT_TRUE(layout.IsCut());
            EXPECT_EQ(layout.Letters().back().letter, ellipsis);
            EXPECT_NEAR(layout.Letters()[0].size, smallestFontSize, 2) << size;
            EXPECT_GE(layout.Letters()[0].size, smallestFontSize) << size;
            EXPECT_LE(layout.Lines()[0].rect.Right(), 120.1);
        }
    }
    // This one fits by shrinking alone, so nothing may be lost.
    EXPECT_FALSE(Lay("Wladimir", {.rect = {0, 0, 120, 30}, .overflow = Overflow::Shrink}).IsCut());
}

TEST_F(TextLayoutTest, CutsWhatDoesNotFit)
{
    // A line is 36 high, so the box holds one and the second would need 72. The ellipsis has to
    // find room within the width as well.
    TextBox box{.rect = {0, 0, 150, 40}, .overflow = Overflow::Cut};
    EXPECT_EQ(Seen(Lay("Aldous", box)), U"Aldous");
    EXPECT_EQ(Seen(Lay("Aldous of the long name", box)), U"Aldousof…");
    box.wrap = false;
    const TextLayout layout = Lay("Aldous of the long name", box);
    EXPECT_EQ(layout.Letters().back().letter, U'…');
    EXPECT_LE(layout.Lines()[0].rect.Right(), 150.1);
    box.rightToLeft = true;
    // The text ends on the left here, so the ellipsis is the first letter seen.
    EXPECT_EQ(Seen(Lay("שלום לכולם ותודה רבה", box)).front(), U'…');
}

TEST_F(TextLayoutTest, RightToLeftKeepsNumbersAndLatinWords)
{
    const std::string text = "שלום (Al) 123 <b>אב</b>!";
    const TextBox box{.rect = {0, 0, 400, 40}, .rightToLeft = true};
    const TextLayout layout = Lay(text, box);
    // Letters are listed from left to right as they are seen: the Hebrew words run backwards,
    // while the number and the Latin word with its brackets keep their order.
    EXPECT_EQ(Seen(layout), U"!בא123(Al)םולש");
    // Carets count in the order of the text, so the first one is the rightmost.
    EXPECT_GT(layout.Caret(0).x, layout.Caret(1).x);
    EXPECT_EQ(layout.Letters()[0].pen.x, 0);
    // A blank at the end hangs over the edge.
    EXPECT_NEAR(Lay(text + " ", box).Letters()[0].pen.x, 0, 0.01);
}

// Here the line as a whole runs from the left. The 7 follows the Hebrew name and so stands to its
// left, while the exclamation mark stays at the end. In the Arabic name the joined pair is
// followed by the invisible mark U+200F, so four letters still give four places.
TEST_F(TextLayoutTest, ANameFromTheRightReadsWellInEveryLabel)
{
    EXPECT_EQ(Seen(Lay("Play with דנה 7!", {})), U"Playwith7הנד!");
    // The letters of "Salam" take the forms in which they join, and two of them become one.
    EXPECT_EQ(Seen(Lay("A سلام B", {})), U"A\uFEE1\uFEFC\u200F\uFEB3B");
}

TEST_F(TextLayoutTest, SpritesAreAsHighAsTheText)
{
    // A sprite is 0.9 of the font size high, with a gap of 0.05 on either side. At 30 the wide one
    // takes 54 + 2 * 1.5 = 57, and at 60 the square takes 54 + 2 * 3 = 60, so the first letter
    // starts at 117.
    const TextLayout layout = Lay("<sprite=1><size=60><sprite=0>5K", {.rect = {0, 0, 400, 100}});
    ASSERT_EQ(layout.Sprites().size(), 2);
    // Nearly: a small gap separates them from their neighbours.
    EXPECT_EQ(layout.Sprites()[0].rect, (Rect{1.5F, layout.Sprites()[0].rect.y, 54, 27}));
    EXPECT_FLOAT_EQ(layout.Sprites()[1].rect.height, 54);
    EXPECT_FLOAT_EQ(layout.Letters()[0].pen.x, 57 + 60);
}

TEST_F(TextLayoutTest, CaretsGoWhereTheLettersAre)
{
    const TextBox box{.rect = {0, 0, 120, 200}};
    for (const std::string text : {"Maren", "two lines of text", "a\n\nb\n", "", "x "}) {
        const TextLayout layout = Lay(text, box);
        // There is one caret more than letters, the last one behind the text, so even the empty
        // text has one. Asking for the letter at a caret must lead back to its index, also in
        // empty lines and after a blank at the end. The texts are plain ASCII, so bytes and
        // letters count the same.
        for (size_t i = 0; i <= text.size(); ++i) {
            const Rect caret = layout.Caret(i);
            EXPECT_EQ(layout.LetterAt(caret.Centre()), i) << text;
            EXPECT_GT(caret.height, 25);
        }
    }
    // A point far outside the box gives the nearest place, here the end of the text.
    EXPECT_EQ(Lay("Maren", box).LetterAt({500, -500}), 5);
}

TEST_F(TextLayoutTest, DigitsAreEquallyWide)
{
    // Compared exactly: a number that changes must not make its label jump.
    EXPECT_EQ(Lay("11,111", {}).PreferredWidth(), Lay("48,270", {}).PreferredWidth());
}

TEST_F(TextLayoutTest, StrikesThroughEachLineOfALongText)
{
    const TextLayout layout =
        Lay("was <s color=#ff0000><size=60>12 345</size> coins</s> before", {.rect = {0, 0, 260, 0}});
    ASSERT_EQ(layout.Strikes().size(), 2) << "one for each size";
    const auto& [strike, colour] = layout.Strikes().front();
    EXPECT_EQ(colour, (Colour{1, 0, 0}));
    // The strike starts at the first struck letter, not at the beginning of the line, and lies
    // between the base line and the ascent of the larger size.
    const PlacedLetter& first = *std::ranges::find(layout.Letters(), U'1', &PlacedLetter::letter);
    EXPECT_NEAR(strike.x, first.pen.x, 0.1F);
    EXPECT_GT(strike.y, first.pen.y);
    EXPECT_LT(strike.Top(), first.pen.y + m_base.font->Ascent() * 60);
}

}
