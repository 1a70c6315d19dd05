/*
 * Keeps vouchers of one value in a list sorted by expiry and calls OnVoucherUpdate after changes
 * made through its methods. AddVoucher sets up the order, and the removing methods preserve it.
 * EarliestExpireTime relies on it, as it just reads the first entry.
 */
#include "common/store/VouchersGroup.h"

#include "engine/core/Error.h"
#include "engine/data/Format.h"

namespace common {

std::string Voucher::ToString() const
{
    return Format("[Voucher: id={0}, value={1}, expiration={2}]", m_id, m_value, m_expireTime);
}

void VouchersGroup::AddVoucher(Voucher voucher)
{
    // The initial value of -1 skips this check, so the first voucher sets the value. Removing
    // vouchers does not reset it, so an emptied group with a value above 0 still refuses others.
    if (m_vouchersValue > 0 && voucher.m_value != m_vouchersValue)
        throw Error(Format("Cannot add voucher with value {0} to list with value {1}", voucher.m_value,
                           m_vouchersValue));
    m_vouchersValue = voucher.m_value;
    // Inserting behind equal expiry times keeps such vouchers in the order in which they were
    // added.
    const auto later = std::ranges::upper_bound(m_vouchers, voucher.m_expireTime, {}, &Voucher::m_expireTime);
    m_vouchers.insert(later, std::move(voucher));
    OnVoucherUpdate();
}

void VouchersGroup::AddVouchersGroup(const VouchersGroup& vouchers)
{
    // A group may be added to itself.
    const auto added = vouchers.m_vouchers;
    for (const Voucher& voucher : added)
        AddVoucher(voucher);
}

void VouchersGroup::RemoveExpiredVouchers()
{
    const auto now = DateTime::LocalNow();
    // A voucher that expires exactly now is removed too. Listeners are called even if none was.
    std::erase_if(m_vouchers, [=](const Voucher& voucher) { return voucher.m_expireTime <= now; });
    OnVoucherUpdate();
}

std::optional<Voucher> VouchersGroup::RemoveVoucherById(std::string_view voucherId)
{
    const auto found = std::ranges::find(m_vouchers, voucherId, &Voucher::m_id);
    if (found == m_vouchers.end())
        return std::nullopt;
    // The voucher is moved out first, as erasing ends the life of its place in the list.
    Voucher voucher = std::move(*found);
    m_vouchers.erase(found);
    OnVoucherUpdate();
    return voucher;
}

DateTime VouchersGroup::EarliestExpireTime() const
{
    return m_vouchers.empty() ? DateTime::LocalNow() : m_vouchers.front().m_expireTime;
}

bool VouchersGroup::IsAlike(const VouchersGroup& other) const
{
    const auto& filter = m_tableFilterData;
    const auto& otherFilter = other.m_tableFilterData;
    // Two filters are compared by content. If either is null, the groups are alike only if both
    // are.
    return m_vouchersValue == other.m_vouchersValue && m_voucherType == other.m_voucherType &&
           (filter && otherFilter ? *filter == *otherFilter : filter == otherFilter);
}

std::string VouchersGroup::ToString() const
{
    std::string text = "VoucherGroup: ";
    for (const Voucher& voucher : m_vouchers)
        text += (&voucher == &m_vouchers.front() ? "" : ",") + voucher.ToString();
    return text;
}

}
