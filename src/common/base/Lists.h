#pragma once

#include "common/base/Log.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace common {

// The numbers or texts of an array. What is neither reads as 0 or empty.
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

// For things that come many at a time and stand alone: one that can't be read is logged and left out, so
// that it takes none of the others with it.
template <class Read>
void OrLeaveOut(std::string_view thing, Read read)
{
    try {
        read();
    } catch (const Error& error) {
        LogError("Left out a " + std::string(thing) + " that cannot be read: " + error.what());
    }
}

}
