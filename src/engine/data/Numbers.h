#pragma once

#include <concepts>
#include <optional>
#include <string_view>

namespace engine::data {

template <typename T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>;

// Parses the whole text as a number, independently of the locale. Surrounding spaces and a sign are allowed,
// and an exponent for float and double. T is int, int64_t, float or double.
template <typename T>
std::optional<T> ParseNumber(std::string_view text);

// Rounds halves to the nearest even number: 0.5 becomes 0, and 1.5 and 2.5 become 2.
double RoundHalfEven(double value, int decimals = 0);

}
