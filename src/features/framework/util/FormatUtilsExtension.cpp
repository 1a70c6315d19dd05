/*
 * Turns prices, balances and fractions into what players read. Amounts go through number patterns,
 * percentages through half-even rounding, and the whole percentage is rounded from the one with
 * two decimals.
 */
#include "features/framework/util/FormatUtilsExtension.h"

#include "engine/data/Numbers.h"

#include <cmath>

namespace features::framework {

using engine::data::RoundHalfEven;

std::string FormatUtilsExtension::FormatAmount(int64_t price)
{
    // The "#" patterns below print no digit for zero.
    if (price == 0)
        return "0";
    // Each comma at the end of a pattern's whole part divides by 1,000: 12,345 becomes "12K" and
    // 1,234,567 becomes "1.23M".
    return Format(price < 10'000 ? "{0:#,#}" : price < 1'000'000 ? "{0:#,#,K}" : "{0:#,#,,.##M}", price);
}

std::string FormatUtilsExtension::FormatBalance(int64_t price)
{
    return Format("{0:#,##0}", price);
}

std::string FormatUtilsExtension::FormatBalanceWithCoinSprite(int64_t price, int spriteIndex, bool addSpace,
                                                              bool toTheLeft)
{
    const std::string sprite = Format("<sprite={0}>", spriteIndex);
    const std::string space = addSpace ? " " : "";
    return toTheLeft ? sprite + space + FormatBalance(price) : FormatBalance(price) + space + sprite;
}

float FormatUtilsExtension::FormatPercentage(float floatingNumber, int decimalDigits)
{
    // For 0.123456 and two digits the unit is 100: 1234.56 rounds to 1235, which gives 12.35.
    const float unit = std::pow(10.F, float(decimalDigits));
    return float(RoundHalfEven(floatingNumber * 100 * unit)) / unit;
}

int FormatUtilsExtension::FormatRoundedPercentage(float floatingNumber)
{
    return int(RoundHalfEven(FormatPercentage(floatingNumber, 2)));
}

}
