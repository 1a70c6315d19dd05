#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace features::framework {

enum class FormatType : int32_t {
    Short,         // 12K, 1.2M
    ShortGroup,    // 2,500T
    Long1Digit,    // 1,234.5
    Long2Digit,    // 1,234.50
    LongNoDecimal, // 1,235
    Percentage,    // 45
    Native
};

// Formats amounts, thresholds and prices. Short forms cut digits off and never round up.
class NumberFormat {
public:
    // `iso` is empty, a currency such as "USD", or a unit followed by a hyphen, as in "coins-".
    static std::string Format(float value, std::string_view iso, FormatType format);
    static std::string FormatShort(float amount, bool group);
    static std::string FormatLong(float amt, int floatPoint);                    // with so many decimals
    static std::string FormatNumberMax(int value, int max);                      // 99+
    static std::string_view GetCurrencySymbol(std::string_view currencyIsoCode); // or the code itself
};

struct TollgroveNumericFormatting {
    bool useCommaSeparation = true;
    int minimumAbbreviatedDecimalValue = 0;
    int maximumAbbreviatedDecimalValue = 999;
    int minimumAbbreviationValue = 10'000;
    int digitsAfterDecimalPoint = 1;
};

// Formats amounts as 12.3K, with adjustable limits. Zero is an empty text.
class TollgroveNumericFormattingExtensions {
public:
    static std::string FormatCommaSeparated(double number);
    static std::string FormatAbbreviation(double number, const TollgroveNumericFormatting& format = {});
    // Abbreviates from 1,000 on.
    static std::string FormatAbbreviationRaw(double number, const TollgroveNumericFormatting& format = {});
};

}
