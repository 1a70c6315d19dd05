#pragma once

#include <cstdint>

namespace common {

// Selects the tables on which a voucher, a mission or an album configuration counts. Each game adds its own
// conditions.
struct TableFilterData {
    virtual ~TableFilterData() = default;
    virtual bool Equals(const TableFilterData& other) const
    {
        return minBuyIn == other.minBuyIn && maxBuyIn == other.maxBuyIn && specialOnly == other.specialOnly;
    }
    friend bool operator==(const TableFilterData& a, const TableFilterData& b) { return a.Equals(b); }

    int64_t minBuyIn = 0;
    int64_t maxBuyIn = 0;
    bool specialOnly = false;
};

}
