#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The names of an enumeration's values, for logs, keys, templates and animators.
template <class E>
class EnumTable {
public:
    EnumTable(std::initializer_list<E> values, std::string_view names)
    {
        for (E value : values) {
            const size_t end = names.find(',');
            std::string_view name = names.substr(0, end);
            name.remove_prefix(name.find_first_not_of(" \n"));
            m_entries.emplace_back(value, name.substr(0, name.find_last_not_of(" \n") + 1));
            names.remove_prefix(end == names.npos ? names.size() : end + 1);
        }
    }
    const std::vector<std::pair<E, std::string_view>>& Entries() const { return m_entries; }

private:
    std::vector<std::pair<E, std::string_view>> m_entries;
};

template <class E>
concept NamedEnum = requires(E value)
{
    NamesOf(value).Entries();
};

// A value without a name prints as its number.
template <NamedEnum E>
std::string NameOf(E value)
{
    for (const auto& [known, name] : NamesOf(value).Entries())
        if (known == value)
            return std::string(name);
    return std::to_string(static_cast<long long>(value));
}

template <NamedEnum E>
std::optional<E> FromName(std::string_view name)
{
    for (const auto& [value, known] : NamesOf(E{}).Entries())
        if (known == name)
            return value;
    return std::nullopt;
}

}

// ENUM_NAMES(Suit, Clubs, Diamonds, Hearts, Spades) beside the enumeration, in its namespace.
#define ENUM_NAMES(Type, ...)                                                                                \
    inline const engine::EnumTable<Type>& NamesOf(Type)                                                      \
    {                                                                                                        \
        using enum Type;                                                                                     \
        static const engine::EnumTable<Type> table({__VA_ARGS__}, #__VA_ARGS__);                             \
        return table;                                                                                        \
    }
