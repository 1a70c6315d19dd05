/*
 * Turns amounts into texts with a currency, and texts back into numbers. Format takes the sign
 * off, lets Body write the bare amount by the chosen pattern, and puts the sign and the symbol or
 * unit around it. Body and Short therefore work on amounts without a minus. Reading does not
 * reverse this: it keeps the digits and drops everything else.
 */
#include "dormant/features/framework/util/Currency.h"

namespace features::framework {

namespace {

// Cuts decimals off and never rounds up, because the player would see more than there is.
std::string Short(double amount, const char* pattern)
{
    // The order matters: the search takes the first unit that fits, so the largest has to come
    // first.
    constexpr std::pair<double, const char*> units[] = {{1e12, "T"}, {1e9, "B"}, {1e6, "M"}, {1e3, "K"}};
    constexpr double mostInFull = 9999;
    constexpr double leastWithDecimal = 999'999;
    const auto write = [&](double number) { return engine::data::ToText(number, pattern); };
    // One decimal is kept here: 1234.56 becomes 1234.5.
    if (amount <= mostInFull)
        return write(std::floor(amount * 10) / 10);
    // There is a match for every number that gets here, since it is above 9999 and the last unit
    // is 1000.
    const auto [unit, letter] =
        *std::ranges::find_if(units, [&](const auto& each) { return amount >= each.first; });
    // Below 999,999 the unit has no decimal, so 12,999 gives 12K. From there on one is kept:
    // 1,290,000 gives 1.2M.
    return write(amount < leastWithDecimal ? std::floor(amount / unit)
                                           : std::floor(amount * 10 / unit) / 10) +
           letter;
}

std::string Body(double amount, CurrencyFormat format)
{
    switch (format) {
    case CurrencyFormat::Short:
        return Short(amount, "0.#");
    case CurrencyFormat::ShortGroup:
        return Short(amount, "#,##0.#");
    case CurrencyFormat::Long: {
        const std::string text = engine::data::ToText(amount, "#,##0.00");
        // Cuts the three characters of ".00", so 1234 gives 1,234 while 1234.5 stays 1,234.50.
        return text.ends_with(".00") ? text.substr(0, text.size() - 3) : text;
    }
    case CurrencyFormat::Long1Digit:
        return engine::data::ToText(amount, "#,##0.0");
    case CurrencyFormat::Long2Digit:
        return engine::data::ToText(amount, "#,##0.00");
    default:
        return engine::data::ToText(amount, "#,##0");
    }
}

std::string DigitsOf(std::string_view text)
{
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    return digits;
}

template <class Number>
Number ReadDigits(std::string_view text)
{
    // The decimal point is dropped like any other sign, so "$1,234.50" is read as 123450.
    const auto number = engine::data::ParseNumber<Number>(DigitsOf(text));
    if (!number)
        throw Error(Format("no number in \"{0}\"", text));
    return *number;
}

}

std::string Currency::Format(double value, std::string_view iso, CurrencyFormat format)
{
    const double amount = std::abs(value);
    if (format == CurrencyFormat::Percentage)
        return std::to_string(int64_t(amount));
    const std::string sign = value < 0 ? "-" : "";
    const std::string body = Body(amount, format);
    const size_t hyphen = iso.find('-');
    // The minus precedes the symbol, as in -$5. With "coins-" the part before the hyphen follows
    // the amount, as in 5 coins.
    return hyphen == iso.npos ? sign + GetCurrencySymbol(iso) + body
                              : sign + body + " " + std::string(iso.substr(0, hyphen));
}

std::string Currency::GetCurrencySymbol(std::string_view isoCode)
{
    constexpr std::pair<std::string_view, const char*> symbols[] = {
        {"USD", "$"}, {"CAD", "$"}, {"AUD", "$"}, {"MXP", "$"}, {"EUR", "€"},
        {"GBP", "£"}, {"JPY", "¥"}, {"CNY", "¥"}, {"ILS", "₪"}, {"SEK", "Kr"}};
    const auto found = std::ranges::find(symbols, isoCode, [](const auto& each) { return each.first; });
    return found == std::end(symbols) ? std::string(isoCode) : found->second;
}

std::string Currency::FormatNumberMax(int value, int maximum)
{
    return value <= maximum ? std::to_string(value) : std::to_string(maximum) + "+";
}

double Currency::Unformat(std::string_view text)
{
    return ReadDigits<double>(text);
}

int64_t Currency::UnformatToLong(std::string_view text)
{
    return ReadDigits<int64_t>(text);
}

}
