#pragma once

#include <string>

namespace cardGames {

// Finds the shipped flag of a country.
class FlagLoader {
public:
    // Returns null for "ZZ", the unknown country, and for a code without a flag, which is also logged.
    static SpritePointer GetFlag(const std::string& countryCode);
    static SpritePointer GetFlag(int index); // throws outside the table
};

}
