/*
 * Cuts text at separators and strips surrounding blanks. SplitList passes its parts through Trim,
 * while Split leaves them as they are.
 */
#include "engine/data/Text.h"

#include <algorithm>

namespace engine::data {

std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> parts;
    for (;;) {
        const size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        // The rest after the last separator is a part too: "a,,b" gives "a", "" and "b", and an
        // empty text gives one empty part.
        if (end == text.npos)
            return parts;
        text.remove_prefix(end + separator.size());
    }
}

std::vector<std::string> SplitList(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find(separator, begin), text.size());
        if (std::string part = Trim(text.substr(begin, end - begin)); !part.empty())
            parts.push_back(std::move(part));
        // After the last part, this lies beyond the size and ends the loop.
        begin = end + 1;
    }
    return parts;
}

std::string Trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return std::string(text.substr(0, text.find_last_not_of(blanks) + 1));
}

}
