/*
 * Sorts characters into Hebrew classes by a table of ranges and uses this to choose the direction
 * of texts. Labels and input fields get only a direction flag, while the string version reorders
 * the letters itself. All three ask RunsLeft first.
 */
#include "common/base/TextBidiHelper.h"

#include "engine/text/Bidi.h"
#include "engine/text/Utf16.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LabelBase.h"

namespace common {

namespace {

using enum HebrewCharsExtensions::HebrewCharTypes;

struct Range {
    HebrewCharsExtensions::HebrewCharTypes type;
    char32_t first;
    char32_t last;
};

// The ranges don't overlap, so the first hit is the only one. Ranges of one class stand together,
// which gives GetHebChars its grouping.
constexpr Range ranges[] = {
    {Letter, 0x05D0, 0x05EA},   {Vowel, 0x05B0, 0x05B9},    {Vowel, 0x05BB, 0x05C4},
    {Vowel, 0xFB2A, 0xFB36},    {Vowel, 0xFB38, 0xFB3C},    {Vowel, 0xFB3E, 0xFB3E},
    {Vowel, 0xFB40, 0xFB41},    {Vowel, 0xFB43, 0xFB44},    {Vowel, 0xFB46, 0xFB4E},
    {Biblical, 0x0591, 0x05A1}, {Biblical, 0x05A3, 0x05AF}, {Biblical, 0xFB1E, 0xFB1E},
    {Biblical, 0xFB4F, 0xFB4F}, {Yiddish, 0x05F0, 0x05F2},  {Yiddish, 0xFB1F, 0xFB1F},
    {Special, 0x05F3, 0x05F4},  {Special, 0xFB20, 0xFB29},
};

// Counts vowel points too, so a single letter with one point already reaches two.
bool RunsLeft(const std::u32string& letters)
{
    return std::ranges::count_if(letters, [](char32_t letter) {
               constexpr char32_t firstArabic = 0x0600, lastArabic = 0x08FF;
               return HebrewCharsExtensions::IsHebrew(letter) ||
                      (letter >= firstArabic && letter <= lastArabic);
           }) >= 2;
}

}

HebrewCharsExtensions::HebrewCharTypes HebrewCharsExtensions::GetHebrewCharType(char32_t letter)
{
    for (const Range& range : ranges)
        if (letter >= range.first && letter <= range.last)
            return range.type;
    return None;
}

std::u32string HebrewCharsExtensions::GetHebChars(uint32_t types)
{
    std::u32string letters;
    // Ranges of other classes end at once. Letter | Yiddish gives 27 letters, then 3 and 1 from
    // the two Yiddish ranges.
    for (const Range& range : ranges)
        for (char32_t letter = range.first; (range.type & types) && letter <= range.last; ++letter)
            letters += letter;
    return letters;
}

void TextBidiHelper::MakeRTL(const Ref<ui::LabelBase>& label)
{
    // An empty text says nothing about its direction, so the label keeps the one it has.
    if (!label->Text().empty())
        label->SetRightToLeft(RunsLeft(engine::text::Letters(label->Text())));
}

void TextBidiHelper::MakeRTL(const Ref<ui::InputField>& field)
{
    if (!field->Text().empty())
        field->SetRightToLeft(RunsLeft(engine::text::Letters(field->Text())));
}

std::string TextBidiHelper::MakeRTL(std::string_view text)
{
    std::u32string letters = engine::text::Letters(text);
    if (!RunsLeft(letters))
        return std::string(text);
    std::string turned = "\u202D"; // keeps labels from ordering the letters once more
    // Order gives indices into the typed text in the sequence in which they are shown.
    for (const size_t place : engine::text::Bidi(letters).Order(0, letters.size()))
        engine::text::AppendLetter(turned, letters[place]);
    return turned;
}

}
