/*
 * Turns the build's TEST_BUILD setting into a function for callers.
 */
#include "common/base/TestBuild.h"

namespace common {

bool IsTestBuild()
{
    return TEST_BUILD;
}

}
