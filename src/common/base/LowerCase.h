#pragma once

#include <string>

namespace common {

// Only A to Z are converted.
inline std::string LowerCase(std::string text)
{
    for (char& letter : text)
        letter = letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
    return text;
}

}
