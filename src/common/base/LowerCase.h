#pragma once

#include <string>

namespace common {

// Letters beyond A to Z stay as they are.
inline std::string LowerCase(std::string text)
{
    for (char& letter : text)
        letter = letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
    return text;
}

}
