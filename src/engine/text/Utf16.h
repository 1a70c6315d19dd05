#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8, but the lengths that the game and its servers count are UTF-16 units: most letters are
// one, an emoji is two.
namespace engine::text {

// The letter at a place, which moves on to the next one. Damaged bytes read as U+FFFD.
char32_t NextLetter(std::string_view text, size_t& at);

// Decodes the whole text in the same way.
std::u32string Letters(std::string_view text);

size_t Utf16Length(std::string_view text);

// The beginning of the text, of at most so many units, without half a letter at its end.
std::string_view CutToUtf16(std::string_view text, size_t units);

// The text between two places, counted in units; an end below 0 counts from the text's end. An Error
// tells of places outside the text.
std::string_view Slice(std::string_view text, int start, int end);

void AppendLetter(std::string& text, char32_t letter);

}
