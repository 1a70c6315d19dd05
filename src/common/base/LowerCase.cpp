/*
 * Splits the text into letters first, then converts each in place, so their number stays the same.
 */
#include "common/base/LowerCase.h"

#include "engine/text/Letter.h"
#include "engine/text/Utf16.h"

#include <algorithm>

namespace common {

std::u32string LowerCaseLetters(std::string_view text)
{
    std::u32string letters = engine::text::Letters(text);
    std::ranges::transform(letters, letters.begin(), engine::text::SmallLetter);
    return letters;
}

}
