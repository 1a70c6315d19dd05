#include "engine/WorldTest.h"

#include "common/base/StringExtensions.h"
#include "common/base/TextBidiHelper.h"
#include "engine/ui/Label.h"
#include "support/ErrorText.h"

using common::HebrewCharsExtensions;
using common::StringExtensions;
using common::TextBidiHelper;

TEST(StringExtensionsTest, Values)
{
    EXPECT_EQ(StringExtensions::ToInt(" -12 "), -12);
    EXPECT_EQ(StringExtensions::ToFloat("1,234.5"), 1234.5F);
    EXPECT_EQ(StringExtensions::ToIntOrDefault("12x", 7), 7);
    EXPECT_TRUE(StringExtensions::ToBool(" True "));
    EXPECT_FALSE(StringExtensions::ToBool("false"));
    EXPECT_FALSE(StringExtensions::ToBool(""));
    EXPECT_NE(ErrorText([] { StringExtensions::ToBool("yes"); }), "");
    EXPECT_NE(ErrorText([] { StringExtensions::ToLong("12.5"); }), "");
    EXPECT_EQ(StringExtensions::ToParsedArray("1;2;3", ';', StringExtensions::ToInt), (std::vector{1, 2, 3}));
    EXPECT_TRUE(StringExtensions::IsEmptyOrWhiteSpace(" \t"));
    EXPECT_EQ(StringExtensions::Random(8).size(), 8u);
}

TEST(StringExtensionsTest, PiecesAreCountedInUtf16AndNeverCutLetters)
{
    EXPECT_EQ(StringExtensions::Slice("abcdef", 1, -1), "bcde");
    EXPECT_EQ(StringExtensions::Slice("a😀b", 1, 3), "😀");
    EXPECT_NE(ErrorText([] { StringExtensions::Slice("abc", 2, 4); }), "");
    EXPECT_EQ(StringExtensions::Max("abc", 10), "abc");
    EXPECT_EQ(StringExtensions::Max("a😀b", 2), "a");
}

TEST(TextBidiHelperTest, KindsOfHebrewLetters)
{
    using enum HebrewCharsExtensions::HebrewCharTypes;
    const std::pair<char32_t, int> cases[] = {
        {0x05D0, Letter}, {0x05B0, Vowel}, {0x05F3, Special}, {0xFB1E, Biblical},
        {0x05BA, None},   {0x05A2, None},  {0xFB1D, None},    {'a', None},
    };
    for (const auto& [letter, type] : cases)
        EXPECT_EQ(HebrewCharsExtensions::GetHebrewCharType(letter), type) << int(letter);
    EXPECT_TRUE(HebrewCharsExtensions::IsHebrew(0x05B0, Letter | Vowel));
    EXPECT_FALSE(HebrewCharsExtensions::IsHebrew(0x05B0, Letter));
    EXPECT_EQ(HebrewCharsExtensions::GetHebChars(Yiddish), U"\u05F0\u05F1\u05F2\uFB1F");
}

TEST(TextBidiHelperTest, TurnedTextsKeepNumbersWordsAndEmoji)
{
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""},
        {"aא", "aא"},
        {"אבגד", "\u202Dדגבא"},
        {"דנה 123", "\u202D123 הנד"},
        {"דנה 😀 Bob", "\u202DBob 😀 הנד"},
    };
    for (const auto& [text, turned] : cases)
        EXPECT_EQ(TextBidiHelper::MakeRTL(text), turned);
}

TEST_F(WorldTest, LabelsTurnByTheirText)
{
    const auto label = engine::SceneObject::Make("name")->Add<engine::ui::Label>();
    const std::pair<const char*, bool> cases[] = {{"דנה", true}, {"", true}, {"Dana ד", false}};
    for (const auto& [text, rightToLeft] : cases) {
        label->SetText(text);
        TextBidiHelper::MakeRTL(label);
        EXPECT_EQ(label->IsRightToLeft(), rightToLeft) << text;
    }
}
