#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The names of an enumeration's values, for logs, keys, templates and animators.
class EnumNames {
public:
    struct Entry {
        std::string_view name;
        int64_t value;
    };

    const std::vector<Entry>& Entries() const { return m_entries; }
    std::string NameOf(int64_t value) const; // the number as text if it has no name
    std::optional<int64_t> ValueOf(std::string_view name) const;

protected:
    explicit EnumNames(std::string_view names); // takes "Clubs, Diamonds"; the table adds the values

    std::vector<Entry> m_entries;
};

template <class E>
class EnumTable : public EnumNames {
public:
    EnumTable(std::initializer_list<E> values, std::string_view names) : EnumNames(names)
    {
        Entry* entry = m_entries.data();
        for (E value : values)
            (entry++)->value = int64_t(value);
    }
};

template <class E>
concept NamedEnum = requires(E value) { NamesOf(value).Entries(); };

template <NamedEnum E>
std::string NameOf(E value)
{
    return NamesOf(value).NameOf(int64_t(value));
}

template <NamedEnum E>
std::optional<E> FromName(std::string_view name)
{
    if (const auto value = NamesOf(E{}).ValueOf(name))
        return E(*value);
    return std::nullopt;
}

}

// Write ENUM_NAMES(Suit, Clubs, Diamonds, Hearts, Spades) next to the enumeration, in its namespace.
#define ENUM_NAMES(Type, ...)                                                                                \
    inline const engine::EnumTable<Type>& NamesOf(Type)                                                      \
    {                                                                                                        \
        using enum Type;                                                                                     \
        static const engine::EnumTable<Type> table({__VA_ARGS__}, #__VA_ARGS__);                             \
        return table;                                                                                        \
    }
