/*
 * Decodes UTF-8 into code points, encodes them back, and measures and cuts UTF-8 text by UTF-16
 * units. Lengths, cuts, slices and the two text checks all read through NextLetter, so they agree
 * on where a letter begins and ends, even in damaged input. Offsets count units, but the views
 * returned are byte ranges of the caller's text and are valid only as long as that text.
 */
#include "engine/text/Utf16.h"

#include "engine/core/Error.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <utility>

namespace engine::text {

namespace {

size_t Units(char32_t letter)
{
    return letter > 0xFFFF ? 2 : 1;
}

}

// `at` must be less than the text's size. At least one byte is consumed on each call, so the loops
// that call this always end.
char32_t NextLetter(std::string_view text, size_t& at)
{
    constexpr char32_t damaged = 0xFFFD;
    const uint8_t lead = text[at++];
    if (lead < 0x80)
        return lead;
    // The number of leading one bits is the length of the sequence: 0xC3 gives 2, 0xE2 gives 3. A
    // stray continuation byte gives 1 and is rejected.
    const int length = std::countl_one(lead);
    if (length < 2 || length > 4)
        return damaged;
    char32_t letter = lead & (0x7F >> length);
    for (int i = 1; i < length; i++) {
        // The byte that breaks a sequence is not consumed, because it may start the next letter:
        // E2 41 reads as U+FFFD and then "A".
        if (at == text.size() || (text[at] & 0xC0) != 0x80)
            return damaged;
        letter = letter << 6 | (text[at++] & 0x3F);
    }
    // Reject overlong encodings, surrogates and values beyond the last code point.
    constexpr char32_t least[] = {0x80, 0x800, 0x10000};
    const bool valid =
        letter >= least[length - 2] && letter <= 0x10FFFF && (letter < 0xD800 || letter > 0xDFFF);
    return valid ? letter : damaged;
}

std::u32string Letters(std::string_view text)
{
    std::u32string letters;
    for (size_t at = 0; at < text.size();)
        letters += NextLetter(text, at);
    return letters;
}

size_t Utf16Length(std::string_view text)
{
    size_t length = 0;
    for (size_t at = 0; at < text.size();)
        length += Units(NextLetter(text, at));
    return length;
}

std::string_view CutToUtf16(std::string_view text, size_t units)
{
    size_t at = 0;
    while (at < text.size()) {
        size_t next = at;
        const size_t taken = Units(NextLetter(text, next));
        // A pair is never halved: an "a" and an emoji cut to 2 units leave only the "a".
        if (taken > units)
            break;
        units -= taken;
        at = next;
    }
    return text.substr(0, at);
}

std::string_view Slice(std::string_view text, int start, int end)
{
    const int length = int(Utf16Length(text));
    if (end < 0)
        end += length;
    // An end that is still negative after the addition is caught by one of the first two
    // comparisons, as it is less than any valid start.
    if (start < 0 || start > end || end > length)
        throw ArgumentError("a place outside the text");
    // An offset inside a pair moves back to the start of that letter.
    const size_t begin = CutToUtf16(text, size_t(start)).size();
    return text.substr(begin, CutToUtf16(text, size_t(end)).size() - begin);
}

void AppendLetter(std::string& text, char32_t letter)
{
    if (letter < 0x80) {
        text += char(letter);
        return;
    }
    const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    // The conversion to char keeps the low byte, which holds the length marker and the top bits.
    // U+00E9 has one following byte: 0xC0 | 3 gives C3, and the loop adds A9.
    text += char(0xFF00 >> (following + 1) | letter >> 6 * following);
    for (int i = following; i-- > 0;)
        text += char(0x80 | (letter >> 6 * i & 0x3F));
}

std::string OneLine(std::string_view text)
{
    std::string line;
    bool isBroken = false;
    for (const char32_t letter : Letters(text)) {
        if (letter < U' ' || letter == 0x7F) {
            isBroken = true;
            continue;
        }
        // The space waits for the next printable letter, so control characters at either end leave
        // nothing behind, and "\r\n" gives one space.
        if (std::exchange(isBroken, false) && !line.empty())
            line += ' ';
        AppendLetter(line, letter);
    }
    return line;
}

bool IsInvisible(char32_t letter)
{
    return letter < 0x20 || letter == 0xAD || (letter >= 0x200B && letter <= 0x200F) ||
           (letter >= 0x2028 && letter <= 0x202E) || (letter >= 0x2060 && letter <= 0x206F) ||
           letter == 0x3164 || (letter >= 0xFE00 && letter <= 0xFE0F) || letter == 0xFEFF ||
           (letter >= 0x1F3FB && letter <= 0x1F3FF); // tones of skin, which the emoji before them lack
}

bool IsBlank(std::string_view text)
{
    // An empty text counts as blank.
    return std::ranges::all_of(Letters(text), [](char32_t letter) {
        const bool isSpace = letter == U' ' || letter == 0xA0 || (letter >= 0x2000 && letter <= 0x200A) ||
                             letter == 0x202F || letter == 0x205F || letter == 0x2800 || letter == 0x3000;
        return isSpace || IsInvisible(letter);
    });
}

}
