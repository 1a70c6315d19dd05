#pragma once

#include "common/base/ModelEvent.h"
#include "common/models/TableFilterData.h"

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

// Vouchers of one worth for the same tables.
class VouchersGroup {
public:
    // An Error if the voucher has another worth than the group.
    void AddVoucher(Voucher voucher);
    void AddVouchersGroup(const VouchersGroup& vouchers);
    void RemoveExpiredVouchers();
    std::optional<Voucher> RemoveVoucherById(std::string_view voucherId);

    int32_t Count() const { return int32_t(m_vouchers.size()); }
    DateTime EarliestExpireTime() const; // now, for an empty group
    // Whether the vouchers of both are worth the same on the same tables.
    bool IsAlike(const VouchersGroup& other) const;
    std::string ToString() const;

    std::vector<Voucher> m_vouchers; // the first to expire comes first
    int32_t m_vouchersValue = -1;    // until the first voucher sets it
    std::shared_ptr<const TableFilterData> m_tableFilterData;
    std::string m_voucherType = "C"; // or "P", which has another picture
    ModelEvent<> OnVoucherUpdate;
};

}
