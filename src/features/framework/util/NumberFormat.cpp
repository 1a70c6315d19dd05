/*
 * Formats numbers in full or shortened with a letter, in two independent ways that share one table
 * of scales. NumberFormat takes the sign off, lets FormatShort or FormatLong write the digits and
 * then adds sign and currency or unit. The other class works on doubles and takes its limits from
 * a TollgroveNumericFormatting.
 */
#include "features/framework/util/NumberFormat.h"

#include "engine/data/Format.h"

#include <algorithm>
#include <cmath>

namespace features::framework {

using engine::data::ToText;

namespace {

// Has to run from large to small, because both searches take the first scale that fits; the other
// way round, 2 million would be "2000K".
constexpr std::pair<double, const char*> scales[] = {{1e12, "T"}, {1e9, "B"}, {1e6, "M"}, {1e3, "K"}};

}

std::string NumberFormat::Format(float value, std::string_view iso, FormatType format)
{
    // The digits are written without a sign so that it can go before the currency symbol: -5 in
    // USD is "-$5".
    const float magnitude = std::abs(value);
    std::string body;
    switch (format) {
    case FormatType::Short:
    case FormatType::ShortGroup:
        body = FormatShort(magnitude, format == FormatType::ShortGroup);
        break;
    case FormatType::Long1Digit:
        body = FormatLong(magnitude, 1);
        break;
    case FormatType::Long2Digit:
        body = FormatLong(magnitude, 2);
        break;
    case FormatType::LongNoDecimal:
        body = FormatLong(magnitude, 0);
        break;
    case FormatType::Percentage:
        // This case and Native return at once, so neither a sign nor a currency is added.
        return ToText(std::floor(magnitude));
    case FormatType::Native:
        return ToText(magnitude);
    }
    const std::string sign = value < 0 ? "-" : "";
    // The part before a hyphen is a unit and follows the number: "coins-" gives "12K coins".
    const size_t hyphen = iso.find('-');
    if (hyphen != iso.npos)
        return sign + body + " " + std::string(iso.substr(0, hyphen));
    return sign + std::string(GetCurrencySymbol(iso)) + body;
}

std::string NumberFormat::FormatShort(float amount, bool group)
{
    constexpr float lastLong = 9'999;
    constexpr float lastWhole = 999'999; // thousands have no decimal
    float value = amount;
    std::string letter;
    if (amount > lastLong) {
        // Needs no check for the end of the table, since an amount above 9,999 fits at least the
        // scale of 1,000.
        const auto scale = std::ranges::find_if(
            scales, [amount](const auto& known) { return amount / float(known.first) >= 1; });
        value = amount / float(scale->first);
        letter = scale->second;
    }
    std::string text = ToText(value);
    const size_t point = text.find('.');
    // One decimal stays if it isn't 0 and the amount isn't in the thousands: 1,250,000 gives
    // "1.2M", but 12,500 gives "12K".
    const bool hasDecimal = point != text.npos && point + 1 < text.size() && text[point + 1] != '0' &&
                            !(amount > lastLong && amount < lastWhole);
    // Cutting the text instead of rounding the value keeps an amount from looking larger than it
    // is. Only a text without a point is grouped, as in "2,500".
    if (point != text.npos)
        text.resize(hasDecimal ? point + 2 : point);
    else if (group)
        text = FormatLong(value, 0);
    return text + letter;
}

std::string NumberFormat::FormatLong(float amt, int floatPoint)
{
    // Two decimals make the pattern "{0:#,##0.00}", whose 0 before the point turns 0.5 into
    // "0.50".
    return engine::data::Format(
        "{0:#,##0" + (floatPoint > 0 ? "." + std::string(size_t(floatPoint), '0') : "") + "}", amt);
}

std::string NumberFormat::FormatNumberMax(int value, int max)
{
    return value <= max ? ToText(value) : ToText(max) + "+";
}

std::string_view NumberFormat::GetCurrencySymbol(std::string_view currencyIsoCode)
{
    constexpr std::pair<std::string_view, std::string_view> symbols[] = {
        {"USD", "$"}, {"CAD", "$"}, {"AUD", "$"}, {"MXP", "$"}, {"EUR", "€"},
        {"GBP", "£"}, {"JPY", "¥"}, {"CNY", "¥"}, {"ILS", "₪"}, {"SEK", "Kr"}};
    const auto known =
        std::ranges::find(symbols, currencyIsoCode, &std::pair<std::string_view, std::string_view>::first);
    // An unknown code is returned as a view of the caller's own text, which therefore has to
    // outlive the result.
    return known == std::end(symbols) ? currencyIsoCode : known->second;
}

std::string TollgroveNumericFormattingExtensions::FormatCommaSeparated(double number)
{
    return Format("{0:#,###}", number);
}

std::string TollgroveNumericFormattingExtensions::FormatAbbreviation(double number,
                                                                     const TollgroveNumericFormatting& format)
{
    // With the default limit 9,999 stays "9,999", while 12,345 becomes "12.3K".
    if (number >= format.minimumAbbreviationValue)
        return FormatAbbreviationRaw(number, format);
    return format.useCommaSeparation ? FormatCommaSeparated(number) : ToText(number);
}

std::string
TollgroveNumericFormattingExtensions::FormatAbbreviationRaw(double number,
                                                            const TollgroveNumericFormatting& format)
{
    const auto scale =
        std::ranges::find_if(scales, [number](const auto& known) { return number >= known.first; });
    // Below 1,000 the search finds nothing, and the scale must not be read.
    const bool isShort = scale != std::end(scales);
    const double value = isShort ? number / scale->first : number;
    const bool hasDecimals =
        value >= format.minimumAbbreviatedDecimalValue && value <= format.maximumAbbreviatedDecimalValue;
    // Rounds down at the last digit kept: 12.345 times 10 is cut to 123 and gives 12.3. Outside
    // the decimal limits the unit is 1, so by default 999,500 becomes "999K".
    const double unit = hasDecimals ? std::pow(10, format.digitsAfterDecimalPoint) : 1;
    return ToText(std::floor(value * unit) / unit) + (isShort ? scale->second : "");
}

}
