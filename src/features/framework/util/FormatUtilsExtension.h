#pragma once

#include <cstdint>
#include <string>

namespace features::framework {

// Formats the amounts that the features' players see.
class FormatUtilsExtension {
public:
    static std::string FormatAmount(int64_t price);  // 9,999, 12K, 1.23M
    static std::string FormatBalance(int64_t price); // 12,345
    // Adds an inline sprite, such as the coin.
    static std::string FormatBalanceWithCoinSprite(int64_t price, int spriteIndex, bool addSpace,
                                                   bool toTheLeft);
    static float FormatPercentage(float floatingNumber, int decimalDigits); // 12.35 for 0.123456
    static int FormatRoundedPercentage(float floatingNumber);
};

}
