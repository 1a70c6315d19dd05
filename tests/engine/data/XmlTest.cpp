/*
 * Checks that ParseXml turns a text into a tree of XmlNode in which each element knows its file
 * and line. Errors name their place in the same form, and input that is too deep, too long or too
 * large is refused.
 */
#include "engine/data/Xml.h"

#include "support/ErrorText.h"

namespace engine::data {

TEST(Xml, KnowsTheLineOfEachElement)
{
    XmlNode root =
        ParseXml("<?xml version=\"1.0\"?>\n<!-- a\n note -->\n<object name=\"A &amp; B\" size=\"1 2\">\n"
                 "  <label/>\n\n  <text>one\n two</text><label style=''/>\n</object>\n",
                 "views/Lobby.xml");
    EXPECT_EQ(root.name, "object");
    EXPECT_EQ(root.Where(), "views/Lobby.xml:4");
    ASSERT_EQ(root.attributes.size(), 2);
    EXPECT_EQ(root.attributes[0].value, "A & B");
    EXPECT_EQ(root.attributes[1].name, "size");
    ASSERT_EQ(root.children.size(), 3);
    EXPECT_EQ(root.children[0].Where(), "views/Lobby.xml:5");
    EXPECT_EQ(root.children[1].text, "one\n two");
    EXPECT_EQ(root.children[2].Where(), "views/Lobby.xml:8");
    EXPECT_EQ(root.children[0].Find("style"), nullptr);
    // An empty attribute is found and holds an empty text, while an absent one gives a null
    // pointer.
    EXPECT_EQ(*root.children[2].Find("style"), "");
}

TEST(Xml, RefusesWhatIsNotSound)
{
    const auto error = [](const std::string& text) { return ErrorText([&] { ParseXml(text, "a.xml"); }); };
    EXPECT_EQ(error("<a>\n<b>\n</a>"), "a.xml:3: Start-end tags mismatch");
    EXPECT_EQ(error(""), "a.xml:1: No document element found");

    // The text is well formed, so its depth alone must lead to the error, before recursion can
    // exhaust the stack.
    std::string deep;
    for (int i = 0; i < 500'000; i++)
        deep += "<a>";
    for (int i = 0; i < 500'000; i++)
        deep += "</a>";
    EXPECT_EQ(error(deep), "a.xml:1: elements are nested too deeply");
    std::string many = "<a>";
    for (int i = 0; i < 50'000; i++)
        many += "<b/>";
    EXPECT_EQ(error(many + "</a>"), "a.xml:1: there are too many elements");
    EXPECT_EQ(error("<a>" + std::string(5'000'000, ' ') + "</a>"), "a.xml:1: the file is too large");
}

TEST(Xml, ReadsNoOutsideEntities)
{
    XmlNode root = ParseXml("<!DOCTYPE a [<!ENTITY x SYSTEM \"file:///etc/passwd\">]><a>&x;</a>", "a.xml");
    // The entity stays as it was written, and the file it points to is not read.
    EXPECT_EQ(root.text, "&x;");
}

}
