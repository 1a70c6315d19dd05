#include "engine/net/Address.h"

namespace engine::net {

namespace {

constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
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

}
