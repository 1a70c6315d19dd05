#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8, but the lengths that the game and its servers count are UTF-16 units: most letters are
// one, an emoji is two.
namespace engine::text {

// Decodes the code point at `at` and advances past it. Invalid bytes read as U+FFFD.
char32_t NextLetter(std::string_view text, size_t& at);

// Decodes the whole text in the same way.
std::u32string Letters(std::string_view text);

size_t Utf16Length(std::string_view text);

// Truncates the text to at most this many units, without splitting a character.
std::string_view CutToUtf16(std::string_view text, size_t units);

// Returns the text between two offsets in units; a negative end counts from the end of the text. Throws an
// Error for an offset outside the text.
std::string_view Slice(std::string_view text, int start, int end);

void AppendLetter(std::string& text, char32_t letter);
// Returns text from outside as one line of valid UTF-8. Control characters between two words, such as a line
// break, become one space.
std::string OneLine(std::string_view text);

// Returns true for characters without a glyph: control characters, joiners, direction marks, fillers and
// emoji variation selectors.
bool IsInvisible(char32_t letter);
// Returns whether the text would show nothing.
bool IsBlank(std::string_view text);

}
