/*
 * Splits a comma-separated list into entries and searches them in both directions. If several
 * entries match, the first wins; an unknown value becomes its number as text, an unknown name
 * nullopt.
 */
#include "engine/core/Enum.h"

#include <algorithm>

namespace engine {

EnumNames::EnumNames(std::string_view names)
{
    while (!names.empty()) {
        // The last name has no comma, so npos is cut to the size: "Red, Green" gives end 3, then 6
        // for " Green", which empties the list.
        const size_t end = std::min(names.find(','), names.size());
        std::string_view name = names.substr(0, end);
        name.remove_prefix(name.find_first_not_of(" \n"));
        m_entries.push_back({name.substr(0, name.find_last_not_of(" \n") + 1), 0});
        names.remove_prefix(std::min(end + 1, names.size()));
    }
}

std::string EnumNames::NameOf(int64_t value) const
{
    const auto found = std::ranges::find(m_entries, value, &Entry::value);
    return found == m_entries.end() ? std::to_string(value) : std::string(found->name);
}

std::optional<int64_t> EnumNames::ValueOf(std::string_view name) const
{
    const auto found = std::ranges::find(m_entries, name, &Entry::name);
    return found == m_entries.end() ? std::nullopt : std::optional(found->value);
}

}
