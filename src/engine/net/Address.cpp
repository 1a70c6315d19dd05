#include "engine/net/Address.h"

namespace engine::net {

std::string EscapeAddress(std::string_view address)
{
    constexpr std::string_view allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789"
                                         "-._~:/?#[]@!$&'()*+,;=%";
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (char c : address) {
        if (allowed.find(c) != std::string_view::npos)
            escaped += c;
        else
            escaped += {'%', digits[uint8_t(c) >> 4], digits[uint8_t(c) & 15]};
    }
    return escaped;
}

}
