#pragma once

#include "common/goods/TableFilterData.h"
#include "foundation/ModelEvent.h"

#include "engine/data/DateTime.h"

#include <memory>
#include <string>
#include <vector>

namespace common {

// Pays the buy-in of one seat.
struct Voucher {
    std::string ToString() const;

    std::string id;
    DateTime expireTime; // local
    int64_t value = 0;
};

// Vouchers of the same value for the same tables.
class VouchersGroup {
public:
    // Throws an Error if the voucher's value differs from the group's.
    void AddVoucher(Voucher voucher);
    void AddVouchersGroup(const VouchersGroup& vouchers);
    void RemoveExpiredVouchers();
    std::optional<Voucher> RemoveVoucherById(std::string_view voucherId);

    int32_t Count() const { return int32_t(vouchers.size()); }
    DateTime EarliestExpireTime() const; // now, for an empty group
    // Returns whether the vouchers of both groups have the same value and are valid at the same tables.
    bool IsAlike(const VouchersGroup& other) const;
    std::string ToString() const;

    std::vector<Voucher> vouchers; // the first to expire comes first
    int64_t vouchersValue = -1;    // until the first voucher sets it
    std::shared_ptr<const TableFilterData> tableFilterData;
    std::string voucherType = "C"; // or "P", which has another image
    ModelEvent<> OnVoucherUpdate;
};

}
