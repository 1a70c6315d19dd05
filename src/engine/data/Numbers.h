#pragma once

#include <concepts>
#include <optional>
#include <string_view>

namespace engine::data {

template <typename T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>;

// The number that the whole text stands for, under every locale. Blanks around it and a sign are allowed,
// for float and double an exponent too. T is int, int64_t, float or double.
template <typename T>
std::optional<T> ParseNumber(std::string_view text);

// Halves go to the even neighbour: 0.5 is 0, 1.5 and 2.5 are 2.
double RoundHalfEven(double value, int decimals = 0);

}
