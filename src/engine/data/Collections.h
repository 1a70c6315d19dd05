#pragma once

#include "engine/core/Error.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <string_view>

// Helpers for lists and maps that the standard library lacks.
namespace engine::data {

template <class List>
bool ContainsIndex(const List& list, std::integral auto index)
{
    return index >= 0 && std::cmp_less(index, std::size(list));
}

// These return the item at an index or under a key, if there is one.
template <std::ranges::random_access_range List>
std::ranges::range_value_t<List> GetOrDefault(const List& list, std::integral auto index,
                                              std::ranges::range_value_t<List> otherwise = {})
{
    return ContainsIndex(list, index) ? list[size_t(index)] : otherwise;
}
template <class Map>
typename Map::mapped_type GetOrDefault(const Map& map, const typename Map::key_type& key,
                                       typename Map::mapped_type otherwise = {})
{
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

template <class Items>
std::string Join(const Items& items, std::string_view separator)
{
    std::string text;
    bool first = true;
    for (const auto& item : items) {
        if (!std::exchange(first, false))
            text += separator;
        text += FormatArgument(item).Text();
    }
    return text;
}

// Removes the item from the list.
template <class T>
T Pop(std::vector<T>& list, int index)
{
    if (!ContainsIndex(list, index))
        throw ArgumentError("no item " + std::to_string(index) + " in a list of " +
                            std::to_string(list.size()));
    T item = std::move(list[size_t(index)]);
    list.erase(list.begin() + index);
    return item;
}

// Returns the item after the current one. After the last comes the first, or the last again if `wrap` is
// false.
template <std::ranges::random_access_range List>
std::ranges::range_value_t<List> Next(const List& list, const std::ranges::range_value_t<List>& current,
                                      bool wrap)
{
    if (std::empty(list))
        throw ArgumentError("list is null or empty");
    const auto found = std::ranges::find(list, current);
    if (found == std::end(list))
        throw ArgumentError("current:" + FormatArgument(current).Text() +
                            " is not a part of list:" + Join(list, ","));
    const auto next = std::next(found);
    return next != std::end(list) ? *next : wrap ? *std::begin(list) : *found;
}

}
