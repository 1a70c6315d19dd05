#pragma once

#include <cstdint>
#include <string>

namespace features::framework {

// Formats the amounts that the features' players see.
class FormatUtilsExtension {
public:
    static std::string FormatAmount(int64_t amount); // 9,999, 12K, 1.23M
};

}
