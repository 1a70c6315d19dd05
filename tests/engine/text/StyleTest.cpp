/*
 * Checks that a style is read from XML with its cross references resolved, that the shipped style
 * file has the entries listed here, and that faults name their line. Read wraps a few sections
 * into a whole document and builds the style from it. A text refers by name to a font, a colour
 * and a material, and the material to a gradient, so one lookup at the end reaches through all of
 * them.
 */
#include "engine/text/Style.h"

#include "engine/data/Xml.h"
#include "engine/render/SpriteStore.h"
#include "support/ErrorText.h"

#include <fstream>

namespace engine::text {

namespace {

Style Read(const std::string& sections)
{
    return {data::ParseXml("<style>\n" + sections + "</style>", "style.xml"), {}, [](std::string_view name) {
                return std::make_shared<render::Sprite>(std::string(name), render::Pixels(1, 1));
            }};
}

// The first font names its bold one before that is declared, and two names share one file.
const std::string fonts = R"(
<fonts>
  <font name="plain" file="Lato-Medium.ttf" bold="strong"/>
  <font name="strong" file="Lato-Black.ttf"/>
  <font name="alias" file="Lato-Black.ttf"/>
  <font name="fallback" file="DejaVuSans.ttf"/>
</fonts>)";

}

TEST(StyleTest, ReadsWhatTextsNeed)
{
    // The fonts come last, after the text that uses one, so the order of these sections must not
    // matter. Names are found whatever their case: "LIT" is "lit".
    const Style style = Read(R"(
<colours><colour name="ink" value="#112233"/></colours>
<gradients><gradient name="sun"><stop at="0" colour="white"/><stop at="1" colour="ink"/></gradient></gradients>
<materials><material name="lit" shadow="3" shadowColour="#00000080" gradient="sun"/></materials>
<sheets><sheet name="default"><image index="2" sprite="icon/coin"/></sheet></sheets>
<texts><text name="body" font="plain" size="24" colour="ink" material="LIT"/></texts>)" +
                             fonts);
    const TextStyle* body = style.FindText("Body");
    ASSERT_TRUE(body);
    EXPECT_EQ(body->size, 24);
    // The short form doubles each digit, so #123 equals #112233.
    EXPECT_EQ(body->colour, *style.FindColour("#123"));
    EXPECT_EQ(body->material->shadow, 3);
    EXPECT_EQ(body->material->outline, 0);
    EXPECT_EQ(body->material->gradient.back().colour, body->colour);
    // The only image has index 2, so the list grows to three places and the first two stay empty.
    ASSERT_EQ(body->sheet->sprites.size(), 3);
    EXPECT_FALSE(body->sheet->sprites[0]);
    EXPECT_EQ(body->sheet->sprites[2]->Name(), "icon/coin");
    EXPECT_EQ(&body->font->Bold(), style.FindFont("strong").get());
    // One file is loaded once, even under two names.
    EXPECT_EQ(style.FindFont("alias"), style.FindFont("strong"));
    EXPECT_EQ(&body->font->For(U'א'), style.FindFont("fallback").get());
}

TEST(StyleTest, ShippedStyleIsWhole)
{
    std::ifstream file(std::string(assetsFolder) + "/style.xml");
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    render::SpriteStore sprites(assetsFolder);
    const Style style(data::ParseXml(text, "style.xml"), std::string(assetsFolder) + "/fonts",
                      [&](std::string_view name) { return sprites.Find(name); });
    for (const char* name : {"title", "body", "amount", "button-paper"})
        EXPECT_TRUE(style.FindText(name)) << name;
    ASSERT_TRUE(style.FindSheet("default"));
    // Both ways to fail are covered: at() throws if the sheet is too short, and an empty place
    // within it is false.
    for (const size_t index : {0, 1, 2, 4, 9, 15})
        EXPECT_TRUE(style.FindSheet("default")->sprites.at(index)) << index;
}

TEST(StyleTest, FaultsAreShownWithTheirPlace)
{
    const struct {
        std::string sections, failure;
    } cases[] = {
        {"<colours><colour name=\"a\" value=\"#12\"/></colours>", "style.xml:2: there is no colour \"#12\""},
        {"<texts>\n<text name=\"a\" size=\"1\"/></texts>", "style.xml:3: \"font\" is missing"},
        {"<materials><material name=\"a\" glow=\"x\"/></materials>", "style.xml:2: \"glow\" is no number"},
        {"<materials><material name=\"a\" gradient=\"b\"/></materials>",
         "style.xml:2: there is no gradient \"b\""},
        {"<sheets><sheet name=\"a\"><image index=\"-1\"/></sheet></sheets>",
         "style.xml:2: \"index\" must be from 0 to 999"},
    };
    for (const auto& [sections, failure] : cases)
        EXPECT_EQ(ErrorText([&, &sections = sections] { Read(sections); }), failure);
}

}
