#pragma once

#include <string>

namespace server {

// The six letters that a player gives to friends. No two of the first 26^6 players share a code.
inline std::string ReferralCode(int playerId)
{
    constexpr int64_t codes = 308'915'776;  // 26^6
    constexpr int64_t stride = 190'920'451; // has no factor in common with it
    std::string code;
    for (int64_t number = playerId * stride % codes; code.size() < 6; number /= 26)
        code += char('a' + number % 26);
    return code;
}

}
