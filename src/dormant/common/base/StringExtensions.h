#pragma once

#include "engine/data/Text.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace common {

// Parses values from texts, and takes substrings. Lengths are counted in UTF-16 units.
class StringExtensions {
public:
    // These throw an Error if the text is not such a value.
    static int ToInt(std::string_view text);
    static int64_t ToLong(std::string_view text);
    static float ToFloat(std::string_view text); // with commas between thousands, too
    static bool ToBool(std::string_view text);   // an empty text is false
    static int ToIntOrDefault(std::string_view text, int otherwise);
    static float ToFloatOrDefault(std::string_view text, float otherwise);

    static bool IsEmptyOrWhiteSpace(std::string_view text);
    static std::string Slice(std::string_view text, int start, int end); // -1: all but the last letter
    static std::string Max(std::string_view text, int size);
    static std::string Random(int length); // letters and digits

    template <class Parser>
    static auto ToParsedArray(std::string_view text, char delimiter, const Parser& parse)
    {
        std::vector<std::decay_t<decltype(parse(std::string()))>> values;
        for (const std::string& part : engine::data::Split(text, {&delimiter, 1}))
            values.push_back(parse(part));
        return values;
    }
};

}
