#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Numbers.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// Formats values as text, in the same way under every locale: with grouping commas and a decimal point.
//
// Number patterns:
//     #,##0      grouped, 0 as "0"           0.##    at most two decimals       0.00    exactly two
//     #,.##K     in thousands, with a K: a comma right before the point or the end divides by 1000
//     D2 or 00   at least two digits         F1      one decimal                X       hexadecimal
// A "#" shows no leading or trailing zero, halves are rounded away from zero, other characters are copied.
namespace engine::data {

std::string ToText(std::same_as<bool> auto value, std::string_view = {})
{
    return value ? "True" : "False";
}
std::string ToText(float value, std::string_view pattern = {});
std::string ToText(double value, std::string_view pattern = {});
std::string ToText(std::same_as<char> auto character, std::string_view = {})
{
    return {character};
}
inline std::string ToText(std::string_view text, std::string_view = {})
{
    return std::string(text);
}
std::string WholeText(uint64_t magnitude, bool negative, size_t bytes, std::string_view pattern);

template <WholeNumber T>
std::string ToText(T value, std::string_view pattern = {})
{
    // Negating as unsigned also works for the most negative value.
    auto bits = static_cast<uint64_t>(value);
    return WholeText(value < 0 ? -bits : bits, value < 0, sizeof(T), pattern);
}

// Returns the value's name, or its number if a pattern is given.
template <NamedEnum E>
std::string ToText(E value, std::string_view pattern = {})
{
    return pattern.empty() ? NameOf(value) : ToText(static_cast<int64_t>(value), pattern);
}

template <typename T>
std::string ToText(const std::optional<T>& value, std::string_view pattern = {})
{
    return value ? ToText(*value, pattern) : std::string();
}

// A reference to any value that has a ToText overload next to its type. It is valid only during the call.
class FormatArgument {
public:
    template <typename T>
    FormatArgument(const T& value)
        : m_value(&value), m_toText([](const void* value, std::string_view pattern) {
              return ToText(*static_cast<const T*>(value), pattern);
          })
    {
    }
    std::string Text(std::string_view pattern = {}) const { return m_toText(m_value, pattern); }

private:
    const void* m_value;
    std::string (*m_toText)(const void*, std::string_view);
};

// A custom formatter that replaces the default text of a placeholder: "{0:game;games}".
using Formatter = std::function<std::string(std::string_view pattern, const FormatArgument& argument)>;

std::string FormatList(const Formatter& formatter, std::string_view pattern,
                       std::span<const FormatArgument> arguments);

// Substitutes the arguments for {0} and {1:pattern}; {{ and }} are literal braces. Throws an Error for an
// invalid pattern.
template <typename... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments)
{
    return FormatList({}, pattern,
                      std::array<FormatArgument, sizeof...(Arguments)>{FormatArgument(arguments)...});
}

template <typename... Arguments>
std::string FormatWith(const Formatter& formatter, std::string_view pattern, const Arguments&... arguments)
{
    return FormatList(formatter, pattern,
                      std::array<FormatArgument, sizeof...(Arguments)>{FormatArgument(arguments)...});
}

}
