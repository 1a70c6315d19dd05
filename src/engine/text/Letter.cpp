/*
 * Classifies and lowers characters with the C library's wide-character functions, in a fixed
 * locale of its own.
 */
#include "engine/text/Letter.h"

#include <locale.h>
#include <wctype.h>

namespace engine::text {

namespace {

// Has all scripts, whatever the player's own locale has.
locale_t Unicode()
{
    // Created on first use and shared by later calls, so it must not be freed.
    static const locale_t locale = [] {
        const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        return unicode ? unicode : newlocale(LC_CTYPE_MASK, "C", nullptr);
    }();
    return locale;
}

}

bool IsLetter(char32_t character)
{
    return iswalpha_l(wint_t(character), Unicode()) != 0;
}

char32_t SmallLetter(char32_t character)
{
    return char32_t(towlower_l(wint_t(character), Unicode()));
}

}
