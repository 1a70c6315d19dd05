/*
 * Checks the classification of Hebrew characters, the turning of Hebrew texts into the order in
 * which they are displayed, and the direction that a label takes from its text.
 */
#include "engine/WorldTest.h"

#include "common/base/TextBidiHelper.h"
#include "engine/ui/Label.h"

using common::HebrewCharsExtensions;
using common::TextBidiHelper;

TEST(TextBidiHelperTest, KindsOfHebrewLetters)
{
    using enum HebrewCharsExtensions::HebrewCharTypes;
    const std::pair<char32_t, int> cases[] = {
        {0x05D0, Letter}, {0x05B0, Vowel}, {0x05F3, Special}, {0xFB1E, Biblical},
        {0x05BA, None},   {0x05A2, None},  {0xFB1D, None},    {'a', None},
    };
    for (const auto& [letter, type] : cases)
        EXPECT_EQ(HebrewCharsExtensions::GetHebrewCharType(letter), type) << int(letter);
    // The kinds are flags, so a mask can ask for several at once; a vowel passes Letter | Vowel
    // but not Letter.
    EXPECT_TRUE(HebrewCharsExtensions::IsHebrew(0x05B0, Letter | Vowel));
    EXPECT_FALSE(HebrewCharsExtensions::IsHebrew(0x05B0, Letter));
    EXPECT_EQ(HebrewCharsExtensions::GetHebChars(Yiddish), U"\u05F0\u05F1\u05F2\uFB1F");
}

TEST(TextBidiHelperTest, TurnedTextsKeepNumbersWordsAndEmoji)
{
    // Hebrew runs are reversed, while numbers, Latin words and emoji keep their inner order and
    // change places. U+202D in front forces left-to-right display, so the turned text isn't
    // reordered again. A text that starts with a Latin letter stays as it is.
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
