#pragma once

#include <optional>
#include <string_view>

namespace engine::data {

// The number that the whole text stands for, under every locale: blanks around it and a sign are allowed,
// an exponent too for float and double. T is int, int64_t, float or double.
template <typename T>
std::optional<T> ParseNumber(std::string_view text);

}
