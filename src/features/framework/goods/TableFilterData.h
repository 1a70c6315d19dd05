#pragma once

#include "features/framework/comm/MMessage.h"

#include <set>
#include <string>

namespace features::framework {

// Describes a set of tables, such as those at which a voucher can be used. An empty set or game mode stands
// for every value.
struct TableFilterData {
    static constexpr int PARAM_VARIANTS = 4;
    static constexpr int PARAM_SUB_VARIANTS = 5;
    static constexpr int PARAM_GAME_MODE_TYPE = 6;

    int MinBuyIn = 0;
    int MaxBuyIn = 0;
    bool IsSpecialOnly = false;
    std::string GameModeType{};
    std::set<std::string> Variants{};
    std::set<std::string> SubVariants{};

    // A missing value gives the empty filter.
    static TableFilterData Parse(const Json& tableFilterJson);
    // Reads the filter's fields from the message's list for a voucher, which has no buy-ins.
    static TableFilterData Parse(const CompositeParam& param);

    friend bool operator==(const TableFilterData&, const TableFilterData&) = default;
};

}
