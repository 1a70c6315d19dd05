#pragma once

#include "engine/core/Error.h"
#include "engine/data/Json.h"

#include <algorithm>
#include <limits>

namespace foundation {

// Returns the numbers or texts of an array. Any other item reads as 0 or empty.
template <class T>
std::vector<T> ReadValues(const Json& array)
{
    std::vector<T> values;
    for (const Json& item : array)
        values.push_back(item.As<T>().value_or(T()));
    return values;
}

// Reads each item of an array.
template <class Read>
auto ReadEach(const Json& array, Read read)
{
    std::vector<decltype(read(array))> things;
    for (const Json& item : array)
        things.push_back(read(item));
    return things;
}

// Returns a number that servers may leave out while it is 0. Anything else that is no number is an error. So
// Need is for numbers that are never 0.
template <class Number = int>
Number ReadNumber(const Json& message, std::string_view key)
{
    return message[key] ? message.Need<Number>(key) : Number();
}

constexpr int mostThings = 1000;
constexpr int anyAmount = std::numeric_limits<int>::max();

// Returns a number of things, or a position among them. It is never negative, and by default small enough to
// show each of them.
inline int ReadCount(const Json& value, int most = mostThings)
{
    return int(std::clamp<int64_t>(value.Long(), 0, most));
}

inline const Json& NeedObject(const Json& thing, std::string_view name)
{
    if (!thing.IsObject())
        throw Error(std::string(name) + " that is no object");
    return thing;
}

// For lists of independent entries: an entry that can't be read is reported and left out, so that the others
// are not lost with it.
template <class Read, class Report>
void OrLeaveOut(std::string_view thing, Read read, Report report)
{
    try {
        read();
    } catch (const Error& error) {
        report("Left out a " + std::string(thing) + " that cannot be read: " + error.what());
    }
}

// Reads each item of such a list.
template <class Read, class Report>
auto ReadReadable(std::string_view thing, const Json& array, Read read, Report report)
{
    std::vector<decltype(read(array))> things;
    for (const Json& item : array)
        OrLeaveOut(thing, [&] { things.push_back(read(item)); }, report);
    return things;
}

}
