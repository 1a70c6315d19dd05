#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace features::framework {

enum class FormatType : int32_t {
    SHORT,           // 12K, 1.2M
    SHORT_GROUP,     // 2,500T
    LONG_1_DIGIT,    // 1,234.5
    LONG_2_DIGIT,    // 1,234.50
    LONG_NO_DECIMAL, // 1,235
    PERCENTAGE,      // 45
    Native
};

// Formats amounts, thresholds and prices. Short forms cut digits off and never round up.
class NumberFormat {
public:
    // `iso` is empty, a currency such as "USD", or a unit followed by a hyphen, as in "coins-".
    static std::string Format(float value, std::string_view iso, FormatType format);
    static std::string FormatShort(float amount, bool group);
    static std::string FormatLong(float amt, int floatPoint);                    // with so many decimals
    static std::string FormatNumber_Max(int value, int max);                     // 99+
    static std::string_view GetCurrencySymbol(std::string_view currencyIsoCode); // or the code itself
};

struct TollgroveNumericFormatting {
    bool UseCommaSeparation = true;
    int MinimumAbbreviatedDecimalValue = 0;
    int MaximumAbbreviatedDecimalValue = 999;
    int MinimumAbbreviationValue = 10'000;
    int DigitsAfterDecimalPoint = 1;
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
