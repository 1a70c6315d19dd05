#include "engine/data/Format.h"

#include "engine/core/Error.h"
#include "engine/data/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine::data {

namespace {

// A number as it is printed: 0.digits times 10 to the power of the exponent, without zeros at either end.
struct Decimal {
    bool negative = false;
    std::string digits;
    int exponent = 0;

    void Trim()
    {
        digits.erase(digits.find_last_not_of('0') + 1);
        size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        exponent = digits.empty() ? 0 : exponent - static_cast<int>(zeros);
    }

    // Halves are rounded away from zero.
    void Round(int decimals)
    {
        int kept = exponent + decimals;
        if (kept >= static_cast<int>(digits.size()))
            return;
        bool up = kept >= 0 && digits[kept] >= '5';
        digits = '0' + digits.substr(0, std::max(kept, 0));
        exponent++;
        if (up) {
            size_t last = digits.find_last_not_of('9');
            digits[last]++;
            std::fill(digits.begin() + last + 1, digits.end(), '0');
        }
        Trim();
    }

    // Returns the digit whose place value is 10 to the given power.
    char At(int power) const
    {
        int index = exponent - 1 - power;
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[index] : '0';
    }
};

Decimal FromDouble(double value, int significantDigits)
{
    // d.ddde+xx
    char text[40];
    char* end = std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific,
                              significantDigits - 1)
                    .ptr;
    char* mark = std::find(text, end, 'e');
    Decimal decimal{std::signbit(value), {text[0]}, *ParseNumber<int>({mark + 1, end}) + 1};
    decimal.digits.append(text + 2, mark);
    decimal.Trim();
    return decimal;
}

// The layout that a pattern's digit placeholders describe.
struct Marks {
    int whole = 0;
    int leastWhole = 0;
    int decimals = 0;
    int leastDecimals = 0;
    int thousands = 0;
    bool grouped = false;

    explicit Marks(std::string_view pattern)
    {
        size_t point = std::min(pattern.find('.'), pattern.size());
        size_t first = pattern.find_first_of("#0");
        size_t last = pattern.substr(0, point).find_last_of("#0");
        for (size_t i = 0; i < pattern.size(); i++) {
            bool isMark = pattern[i] == '#' || pattern[i] == '0';
            if (i > point) {
                decimals += isMark;
                if (pattern[i] == '0')
                    leastDecimals = decimals;
            } else if (isMark) {
                whole++;
                leastWhole += pattern[i] == '0' || leastWhole > 0;
            } else if (pattern[i] == ',') {
                if (last == pattern.npos || i > last)
                    thousands++;
                else if (i > first)
                    grouped = true;
            }
        }
    }
};

std::string Lay(Decimal number, std::string_view pattern)
{
    Marks marks(pattern);
    if (!number.digits.empty())
        number.exponent -= 3 * marks.thousands;
    number.Round(marks.decimals);

    std::string text = number.negative && !number.digits.empty() ? "-" : "";
    int digitsLeft = std::max(number.exponent, marks.leastWhole);
    auto putDownTo = [&](int power) {
        while (digitsLeft > power) {
            text += number.At(--digitsLeft);
            if (marks.grouped && digitsLeft > 0 && digitsLeft % 3 == 0)
                text += ',';
        }
    };
    int decimals = std::max(static_cast<int>(number.digits.size()) - number.exponent, marks.leastDecimals);
    int marksLeft = marks.whole;
    int decimal = 0;
    bool afterPoint = false;
    for (char character : pattern) {
        if (character == '.') {
            putDownTo(0);
            if (!afterPoint && decimals > 0)
                text += '.';
            afterPoint = true;
        } else if (character == '#' || character == '0') {
            if (!afterPoint)
                putDownTo(--marksLeft);
            else if (decimal++ < decimals)
                text += number.At(-decimal);
        } else if (character != ',') {
            text += character;
        }
    }
    return text;
}

// Expands shorthand such as D2 and F1 into a pattern of digit placeholders.
std::string Spelled(std::string_view pattern)
{
    if (!pattern.empty() && (pattern[0] == 'D' || pattern[0] == 'F')) {
        bool decimals = pattern[0] == 'F';
        auto count = pattern.size() == 1 ? (decimals ? 2 : 1) : ParseNumber<int>(pattern.substr(1));
        if (count && *count >= 0 && *count < 100)
            return decimals ? (*count ? "0." : "0") + std::string(*count, '0')
                            : std::string(std::max(*count, 1), '0');
    }
    return std::string(pattern);
}

std::string FractionText(double value, int significantDigits, std::string_view pattern)
{
    if (!std::isfinite(value))
        return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";

    Decimal number = FromDouble(value, significantDigits);
    if (!pattern.empty())
        return Lay(std::move(number), Spelled(pattern));

    int power = number.exponent - 1;
    if (number.digits.empty() || (power >= -4 && power < significantDigits))
        return Lay(std::move(number), "0." + std::string(significantDigits + 4, '#'));
    number.exponent = 1;
    return Lay(std::move(number), "0." + std::string(significantDigits, '#')) + (power < 0 ? "E-" : "E+") +
           ToText(std::abs(power), "00");
}

}

std::string ToText(float value, std::string_view pattern)
{
    return FractionText(value, 7, pattern);
}

std::string ToText(double value, std::string_view pattern)
{
    return FractionText(value, 15, pattern);
}

std::string WholeText(uint64_t magnitude, bool negative, size_t bytes, std::string_view pattern)
{
    if (pattern.starts_with('X')) {
        uint64_t bits = negative ? -magnitude : magnitude;
        char text[16];
        char* end =
            std::to_chars(text, std::end(text), bytes < 8 ? bits & ((1ull << 8 * bytes) - 1) : bits, 16).ptr;
        std::transform(text, end, text, [](char digit) { return digit >= 'a' ? digit - 'a' + 'A' : digit; });
        return {text, end};
    }
    Decimal number{negative, std::to_string(magnitude), 0};
    if (pattern.empty())
        return (negative ? "-" : "") + number.digits;
    number.exponent = static_cast<int>(number.digits.size());
    number.Trim();
    return Lay(std::move(number), Spelled(pattern));
}

std::string FormatList(const Formatter& formatter, std::string_view pattern,
                       std::span<const FormatArgument> arguments)
{
    std::string text;
    auto refuse = [&](const char* reason) {
        throw Error("Format \"" + std::string(pattern) + "\": " + reason);
    };
    for (size_t i = 0; i < pattern.size();) {
        size_t brace = std::min(pattern.find_first_of("{}", i), pattern.size());
        text += pattern.substr(i, brace - i);
        if (brace == pattern.size())
            break;
        if (pattern.substr(brace + 1).starts_with(pattern[brace])) {
            text += pattern[brace];
            i = brace + 2;
            continue;
        }
        size_t end = pattern.find('}', brace);
        if (end == brace || end == pattern.npos)
            refuse("a brace stands alone");
        std::string_view place = pattern.substr(brace + 1, end - brace - 1);
        size_t colon = std::min(place.find(':'), place.size());
        auto index = ParseNumber<int>(place.substr(0, colon));
        if (!index || *index < 0 || *index >= static_cast<int>(arguments.size()))
            refuse("there is no such argument");
        std::string_view form = place.substr(std::min(colon + 1, place.size()));
        text += formatter ? formatter(form, arguments[*index]) : arguments[*index].Text(form);
        i = end + 1;
    }
    return text;
}

}
