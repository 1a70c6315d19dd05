/*
 * Keeps vouchers of one value sorted by expiry and raises OnVoucherUpdate when the group is
 * altered through its methods. AddVoucher maintains the order on which EarliestExpireTime relies,
 * so code that writes to the public vector directly must keep it too.
 */
#include "common/goods/VouchersGroup.h"

#include "engine/core/Error.h"
#include "engine/data/Format.h"

namespace common {

std::string Voucher::ToString() const
{
    return Format("[Voucher: id={0}, value={1}, expiration={2}]", id, value, expireTime);
}

void VouchersGroup::AddVoucher(Voucher voucher)
{
    // A value of zero or less, such as the initial -1, accepts any voucher. The check comes before
    // the first change, so a rejected voucher leaves the group as it was.
    if (vouchersValue > 0 && voucher.value != vouchersValue)
        throw Error(
            Format("Cannot add voucher with value {0} to list with value {1}", voucher.value, vouchersValue));
    vouchersValue = voucher.value;
    // Among equal times the new voucher goes last: adding 20 to 10, 20, 30 puts it at index 2.
    const auto later = std::ranges::upper_bound(vouchers, voucher.expireTime, {}, &Voucher::expireTime);
    vouchers.insert(later, std::move(voucher));
    OnVoucherUpdate.Raise();
}

void VouchersGroup::AddVouchersGroup(const VouchersGroup& vouchers)
{
    // A group may be added to itself.
    const auto added = vouchers.vouchers;
    for (const Voucher& voucher : added)
        AddVoucher(voucher);
}

void VouchersGroup::RemoveExpiredVouchers()
{
    const auto now = DateTime::LocalNow();
    // A voucher that expires exactly now is removed as well. The event follows even if nothing
    // was.
    std::erase_if(vouchers, [=](const Voucher& voucher) { return voucher.expireTime <= now; });
    OnVoucherUpdate.Raise();
}

std::optional<Voucher> VouchersGroup::RemoveVoucherById(std::string_view voucherId)
{
    const auto found = std::ranges::find(vouchers, voucherId, &Voucher::id);
    if (found == vouchers.end())
        return std::nullopt;
    // The voucher is moved out first because erase destroys its element. An unknown id raises no
    // event.
    Voucher voucher = std::move(*found);
    vouchers.erase(found);
    OnVoucherUpdate.Raise();
    return voucher;
}

DateTime VouchersGroup::EarliestExpireTime() const
{
    return vouchers.empty() ? DateTime::LocalNow() : vouchers.front().expireTime;
}

bool VouchersGroup::IsAlike(const VouchersGroup& other) const
{
    const auto& filter = tableFilterData;
    const auto& otherFilter = other.tableFilterData;
    // Two filters are compared by content; if one is missing, the groups are alike only when both
    // are.
    return vouchersValue == other.vouchersValue && voucherType == other.voucherType &&
           (filter && otherFilter ? *filter == *otherFilter : filter == otherFilter);
}

std::string VouchersGroup::ToString() const
{
    std::string text = "VoucherGroup: ";
    for (const Voucher& voucher : vouchers)
        text += (&voucher == &vouchers.front() ? "" : ",") + voucher.ToString();
    return text;
}

}
