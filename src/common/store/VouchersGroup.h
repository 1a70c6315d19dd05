#pragma once

#include "common/models/TableFilterData.h"
#include "foundation/ModelEvent.h"

#include "engine/data/DateTime.h"

#include <memory>
#include <string>
#include <vector>

namespace common {

// Pays the buy-in of one seat.
struct Voucher {
    std::string ToString() const;

    std::string m_id;
    DateTime m_expireTime; // local
    int32_t m_value = 0;
};

// Vouchers of the same value for the same tables.
class VouchersGroup {
public:
    // Throws an Error if the voucher's value differs from the group's.
    void AddVoucher(Voucher voucher);
    void AddVouchersGroup(const VouchersGroup& vouchers);
    void RemoveExpiredVouchers();
    std::optional<Voucher> RemoveVoucherById(std::string_view voucherId);

    int32_t Count() const { return int32_t(m_vouchers.size()); }
    DateTime EarliestExpireTime() const; // now, for an empty group
    // Returns whether the vouchers of both groups have the same value and are valid at the same tables.
    bool IsAlike(const VouchersGroup& other) const;
    std::string ToString() const;

    std::vector<Voucher> m_vouchers; // the first to expire comes first
    int32_t m_vouchersValue = -1;    // until the first voucher sets it
    std::shared_ptr<const TableFilterData> m_tableFilterData;
    std::string m_voucherType = "C"; // or "P", which has another image
    ModelEvent<> OnVoucherUpdate;
};

}
