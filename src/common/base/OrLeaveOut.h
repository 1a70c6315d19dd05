#pragma once

#include "common/base/Log.h"
#include "foundation/Lists.h"

namespace common {

// Leaves an entry out that can't be read, and logs it.
template <class Read>
void OrLeaveOut(std::string_view thing, Read read)
{
    foundation::OrLeaveOut(thing, std::move(read), [](const std::string& text) { LogError(text); });
}

// Reads each entry of a list, and leaves those out that can't be read.
template <class Read>
auto ReadReadable(std::string_view thing, const Json& array, Read read)
{
    return foundation::ReadReadable(thing, array, std::move(read),
                                    [](const std::string& text) { LogError(text); });
}

}
