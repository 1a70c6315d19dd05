/*
 * Wraps the engine's number parsing and UTF-16 text functions. The strict conversions turn a
 * missing result into an Error that quotes the text, while the OrDefault variants return the
 * caller's value instead. Both float conversions share one reader, so they accept the same texts.
 */
#include "dormant/common/base/StringExtensions.h"

#include "engine/core/Error.h"
#include "engine/data/Numbers.h"
#include "engine/data/Random.h"
#include "engine/text/Utf16.h"

namespace common {

namespace {

constexpr std::string_view blanks = " \t\r\n\v\f";

template <class T>
T Need(const std::optional<T>& value, std::string_view text)
{
    if (!value)
        throw Error("\"" + std::string(text) + "\" is no such value");
    return *value;
}

// Removes every comma, wherever it stands, before parsing: "1,234.5" is read as 1234.5. The
// integer conversions pass their text on unchanged.
std::optional<float> ReadFloat(std::string_view text)
{
    std::string digits(text);
    std::erase(digits, ',');
    return engine::data::ParseNumber<float>(digits);
}

}

int StringExtensions::ToInt(std::string_view text)
{
    return Need(engine::data::ParseNumber<int>(text), text);
}

int64_t StringExtensions::ToLong(std::string_view text)
{
    return Need(engine::data::ParseNumber<int64_t>(text), text);
}

float StringExtensions::ToFloat(std::string_view text)
{
    return Need(ReadFloat(text), text);
}

bool StringExtensions::ToBool(std::string_view text)
{
    // For a text of blanks alone, the first search finds nothing and the start is limited to the
    // text's size, which leaves an empty word. In the next line, npos + 1 wraps to 0, so an empty
    // word stays empty.
    std::string_view word = text.substr(std::min(text.find_first_not_of(blanks), text.size()));
    word = word.substr(0, word.find_last_not_of(blanks) + 1);
    const auto is = [&](std::string_view known) {
        // Setting this bit turns an ASCII capital into its small letter, so "TRUE" and "True"
        // match as well.
        const auto toSmall = [](char letter) { return letter | 0x20; };
        return std::ranges::equal(word, known, {}, toSmall);
    };
    // Tests the untrimmed text, so only a truly empty one counts as false; a text of blanks
    // throws.
    if (!text.empty() && !is("true") && !is("false"))
        throw Error("\"" + std::string(text) + "\" is no flag");
    return is("true");
}

int StringExtensions::ToIntOrDefault(std::string_view text, int otherwise)
{
    return engine::data::ParseNumber<int>(text).value_or(otherwise);
}

float StringExtensions::ToFloatOrDefault(std::string_view text, float otherwise)
{
    return ReadFloat(text).value_or(otherwise);
}

bool StringExtensions::IsEmptyOrWhiteSpace(std::string_view text)
{
    return text.find_first_not_of(blanks) == text.npos;
}

std::string StringExtensions::Slice(std::string_view text, int start, int end)
{
    return std::string(engine::text::Slice(text, start, end));
}

std::string StringExtensions::Max(std::string_view text, int size)
{
    // A negative size must be refused before the cast below, which would turn it into a huge
    // limit.
    if (size < 0)
        throw ArgumentError("size");
    return std::string(engine::text::CutToUtf16(text, size_t(size)));
}

// A length of zero or less gives an empty text.
std::string StringExtensions::Random(int length)
{
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    std::string text;
    while (length-- > 0)
        text += letters[size_t(engine::data::Random::Shared().Next(int(letters.size())))];
    return text;
}

}
