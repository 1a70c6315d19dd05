/*
 * Converts server integers: negative numbers become 0 instead of wrapping around, and 1 alone
 * means on.
 */
#pragma once

#include <algorithm>
#include <cstdint>

namespace common {

struct IntUtils {
    static uint32_t ToUint(int value) { return uint32_t(std::max(value, 0)); }
    static bool ToOnFlag(int value) { return value == 1; } // as servers send it
};

}
