#pragma once

#include <cstdint>

namespace common {

// Selects the tables on which a voucher, a mission or an album configuration counts. Each game adds its own
// conditions.
struct TableFilterData {
    virtual ~TableFilterData() = default;
    virtual bool Equals(const TableFilterData& other) const
    {
        return m_minBuyIn == other.m_minBuyIn && m_maxBuyIn == other.m_maxBuyIn &&
               m_specialOnly == other.m_specialOnly;
    }
    friend bool operator==(const TableFilterData& a, const TableFilterData& b) { return a.Equals(b); }

    int32_t m_minBuyIn = 0;
    int32_t m_maxBuyIn = 0;
    bool m_specialOnly = false;
};

}
