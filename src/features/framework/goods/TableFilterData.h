#pragma once

#include "features/framework/comm/MMessage.h"

#include <set>
#include <string>

namespace features::framework {

// Describes a set of tables, such as those at which a voucher can be used. An empty set or game mode stands
// for every value.
struct TableFilterData {
    static constexpr int paramVariants = 4;
    static constexpr int paramSubVariants = 5;
    static constexpr int paramGameModeType = 6;

    int64_t minBuyIn = 0;
    int64_t maxBuyIn = 0;
    bool isSpecialOnly = false;
    std::string gameModeType{};
    std::set<std::string> variants{};
    std::set<std::string> subVariants{};

    // A missing value gives the empty filter.
    static TableFilterData Parse(const Json& tableFilterJson);
    // Reads the filter's fields from the message's list for a voucher, which has no buy-ins.
    static TableFilterData Parse(const CompositeParam& param);

    friend bool operator==(const TableFilterData&, const TableFilterData&) = default;
};

}
