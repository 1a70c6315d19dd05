#include "common/base/LowerCase.h"

#include "engine/text/Utf16.h"

#include <algorithm>

namespace common {

std::u32string LowerCaseLetters(std::string_view text)
{
    // The capitals of Latin-1, Greek and Cyrillic, whose codes are 32 below those of their small letters.
    constexpr std::pair<char32_t, char32_t> capitals[] = {
        {U'A', U'Z'}, {U'À', U'Ö'}, {U'Ø', U'Þ'}, {U'Α', U'Ω'}, {U'А', U'Я'}};
    std::u32string letters = engine::text::Letters(text);
    for (char32_t& letter : letters)
        if (std::ranges::any_of(capitals,
                                [&](auto range) { return letter >= range.first && letter <= range.second; }))
            letter += 32;
    return letters;
}

}
