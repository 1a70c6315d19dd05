/*
 * Parses numbers with std::from_chars, after trimming and checking what that function treats
 * differently, and rounds to a number of decimals.
 */
#include "engine/data/Numbers.h"

#include <charconv>
#include <cmath>
#include <cstdint>

namespace engine::data {

template <typename T>
std::optional<T> ParseNumber(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    // In blank text nothing is found, and npos + 1 is 0, so the text becomes empty.
    text = text.substr(0, text.find_last_not_of(blanks) + 1);
    std::string_view digits = text;
    if (digits.starts_with('+') || digits.starts_with('-'))
        digits.remove_prefix(1);
    // The library would accept "inf", "nan" and a second sign.
    if (digits.empty() || !(digits[0] == '.' || (digits[0] >= '0' && digits[0] <= '9')))
        return std::nullopt;
    // from_chars accepts a leading minus but no plus.
    if (text[0] == '+')
        text = digits;

    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The end must be reached: "12px" stops at the "p" and gives nothing, as does a number too
    // large for T.
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}

double RoundHalfEven(double value, int decimals)
{
    double factor = std::pow(10.0, decimals);
    // For 0.125 and 2 decimals, 12.5 becomes 12, and the result is 0.12.
    return std::nearbyint(value * factor) / factor;
}

template std::optional<int> ParseNumber(std::string_view);
template std::optional<int64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

}
