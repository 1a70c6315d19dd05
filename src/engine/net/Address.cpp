/*
 * Escapes and unescapes the parts of URLs and strips ports. Both escaping functions share one loop
 * and differ only in the characters that they let through.
 */
#include "engine/net/Address.h"

#include <algorithm>
#include <charconv>

namespace engine::net {

namespace {

constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
// The percent sign is in this list, so an existing "%20" passes through EscapeAddress, while
// EscapeValue turns it into "%2520".
constexpr std::string_view structural = ":/?#[]@!$&'()*+,;=%";

std::string EscapeAllBut(std::string_view text, const auto& isAllowed)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (const char c : text) {
        if (isAllowed(c))
            escaped += c;
        else
            escaped += {'%', digits[uint8_t(c) >> 4], digits[uint8_t(c) & 15]};
    }
    return escaped;
}

}

std::string EscapeAddress(std::string_view address)
{
    return EscapeAllBut(
        address, [](char c) { return plain.find(c) != plain.npos || structural.find(c) != plain.npos; });
}

std::string EscapeValue(std::string_view text)
{
    return EscapeAllBut(text, [](char c) { return plain.find(c) != plain.npos; });
}

std::string Unescape(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const char* digits = text.data() + i + 1;
        unsigned char byte = 0;
        // Both digits must be consumed, so "%4g" or a "%4" at the end stays as it is.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            plain += char(byte);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

std::string WithoutPort(std::string_view address)
{
    const size_t host = std::min(address.find("://"), address.size());
    const size_t path = std::min(address.find('/', host + 3), address.size());
    const size_t port = std::min(address.find(':', host + 1), path);
    return std::string(address.substr(0, port)) + std::string(address.substr(path));
}

}
