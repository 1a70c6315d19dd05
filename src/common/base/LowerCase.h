#pragma once

#include <string>
#include <string_view>

namespace common {

// Only A to Z are converted.
inline std::string LowerCase(std::string text)
{
    for (char& letter : text)
        letter = letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
    return text;
}

// In capitals, no letter of a code looks like another one.
inline std::string UpperCase(std::string text)
{
    for (char& letter : text)
        letter = letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
    return text;
}

// Returns the letters of a name or a text that players typed. Those of all scripts are converted.
std::u32string LowerCaseLetters(std::string_view text);

}
