#pragma once

#include <string>
#include <string_view>

namespace engine::net {

// Addresses are put together from names and texts that people wrote. This escapes what no address may
// hold, such as blanks, quotes and accents, and leaves what is escaped already.
std::string EscapeAddress(std::string_view address);

// A text that becomes one value in an address, whatever it holds.
std::string EscapeValue(std::string_view text);
// Decodes each "%" that two hexadecimal digits follow.
std::string Unescape(std::string_view text);

}
