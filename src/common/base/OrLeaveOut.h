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

}
