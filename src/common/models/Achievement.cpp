/*
 * Writes an achievement's name and counter to the log, one entry each.
 */
#include "common/models/Achievement.h"

#include "common/base/Log.h"

namespace common {

void Achievement::PrintMe() const
{
    Log("print me in achievemebnt manager name:" + name);
    Log("print me in achievemebnt manager counter:" + std::to_string(counter));
}

}
