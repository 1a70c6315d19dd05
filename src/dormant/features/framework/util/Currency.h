#pragma once

namespace features::framework {

enum class CurrencyFormat {
    Short,      // 12K, 1.2M
    ShortGroup, // the same with "1,234" for small amounts
    Long,       // 1,234.50, or 1,234 without cents
    Long1Digit,
    Long2Digit,
    LongNoDecimal,
    Percentage, // 45, without a sign or a currency
};

// Writes amounts of money, and reads numbers out of such texts.
class Currency {
public:
    // The ISO code of a currency puts its symbol in front. A word and a hyphen, as in "coins-", follow as a
    // unit.
    static std::string Format(double value, std::string_view iso, CurrencyFormat format);
    static std::string GetCurrencySymbol(std::string_view isoCode); // or the code itself
    // "99+" for more than the maximum of 99.
    static std::string FormatNumberMax(int value, int maximum);

    // These read all digits of the text as one number, and throw an Error if it has none.
    static double Unformat(std::string_view text);
    static int64_t UnformatToLong(std::string_view text);
};

}
