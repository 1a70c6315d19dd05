/*
 * Draws random characters from the shared random generator and joins them into tokens, with one
 * range helper behind the digit and letter methods.
 */
#pragma once

#include "engine/data/Random.h"

namespace rummy {

// Random texts for made-up data. They are no secrets: real tokens come from the server.
struct ProceduralDataUtils {
    static std::string GetRandomDigit() { return std::string(1, Between('0', '9')); }
    static char GetRandomUpperCaseLetter() { return Between('A', 'Z'); }
    static char GetRandomLowerCaseLetter() { return Between('a', 'y'); }
    static std::string GetRandomLoginToken(int length)
    {
        std::string token;
        // A length of zero or less gives an empty token.
        while (int(token.size()) < length) {
            // The kind is drawn before the character, so digits come up as often as upper-case
            // letters, though there are fewer of them.
            const int kind = engine::data::Random::Shared().Next(0, 3);
            token += kind == 0   ? GetRandomUpperCaseLetter()
                     : kind == 1 ? Between('0', '9')
                                 : GetRandomLowerCaseLetter();
        }
        return token;
    }

private:
    static char Between(char first, char last)
    {
        return char(engine::data::Random::Shared().Next(first, last + 1));
    }
};

}
