#pragma once

#include "engine/core/Error.h"
#include "engine/data/Json.h"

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

}
