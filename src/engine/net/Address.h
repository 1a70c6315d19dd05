#pragma once

#include <string>
#include <string_view>

namespace engine::net {

// Percent-encodes the characters that a URL may not contain, such as spaces, quotes and accented letters.
// Existing escapes are kept.
std::string EscapeAddress(std::string_view address);

// Percent-encodes any text for use as a single value in a URL.
std::string EscapeValue(std::string_view text);
// Decodes each "%" that two hexadecimal digits follow.
std::string Unescape(std::string_view text);

// For names that are kept: a server on the player's own machine can have another port at each start.
std::string WithoutPort(std::string_view address);

}
