/*
 * Masks the value behind each listed key by scanning the raw text instead of parsing it, so
 * truncated or broken JSON needs no special case.
 */
#include "foundation/HideSecrets.h"

#include <algorithm>
#include <string_view>

namespace foundation {

std::string HideSecrets(std::string text)
{
    constexpr std::string_view mask = "\"***\"";
    // The login token, the ids and tokens with which players sign in, their addresses, bonus codes and the
    // push token.
    for (const char* name : {"lTn", "dId", "eUId", "eUy", "eUy2", "eUy3", "eUTn", "eUTn2", "eUTn3", "fID",
                             "eml", "bTn", "pTId"}) {
        const std::string key = std::string("\"") + name + '"';
        for (size_t at = text.find(key); at != text.npos; at = text.find(key, at)) {
            at = text.find_first_not_of(" \t\r\n:", at + key.size());
            if (at == text.npos)
                break;
            size_t end = text.find_first_of(",]} \t\r\n", at);
            if (text[at] == '"') {
                end = at + 1;
                // A backslash skips the next character too, so in "a\"b" the scan passes the inner
                // quote and stops at the last.
                while (end < text.size() && text[end] != '"')
                    end += text[end] == '\\' ? 2 : 1;
                ++end;
            }
            // `end` can lie past the text, after a missing closing quote or when an unquoted value
            // runs to the end (npos).
            text.replace(at, std::min(end, text.size()) - at, mask);
            at += mask.size();
        }
    }
    return text;
}

}
