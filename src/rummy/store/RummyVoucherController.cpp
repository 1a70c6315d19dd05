/*
 * Matches the player's voucher groups to a table and removes a voucher once it has paid. The
 * lookup by match is the shared step: the price text, the validity check and the fallback removal
 * rest on the first group that fits.
 */
#include "rummy/store/RummyVoucherController.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "foundation/Wording.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

REGISTER_COMPONENT(RummyVoucherController)

void RummyVoucherController::UseVoucher(const std::string& voucherId, const RummySitAndGoMatch& match)
{
    Log(Format("The voucher {0} pays the buy-in of {1}", voucherId, match.buyIn));
    for (const auto& group : ModelManager::Instance()->vouchers)
        if (!voucherId.empty() && group->RemoveVoucherById(voucherId))
            return;
    // Others are left alone: the voucher may have expired during the search, or a login has removed it.
    const auto group = GetVouchersByRummyMatch(match);
    // The second removal is tried only if the first finds nothing. A buy-in of 500 first looks for
    // the id "500".
    if (!group || (!group->RemoveVoucherById(std::to_string(match.buyIn)) && !group->RemoveVoucherById("")))
        LogError("Vouchers - Couldn't find voucher : " + voucherId);
}

bool RummyVoucherController::HasValidVoucher(const RummySitAndGoMatch& match) const
{
    const auto group = GetVouchersByRummyMatch(match);
    // The lookup skips empty groups, so back() has a voucher to read.
    return group && group->vouchers.back().expireTime > DateTime::LocalNow();
}

std::string RummyVoucherController::PriceOf(const RummySitAndGoMatch& match) const
{
    return HasValidVoucher(match) ? "a voucher" : wording::ShortCoins(match.buyIn);
}

std::shared_ptr<VouchersGroup>
RummyVoucherController::GetVouchersByRummyMatch(const RummySitAndGoMatch& match) const
{
    for (const auto& group : ModelManager::Instance()->vouchers) {
        // A group without a rummy filter gives null here and is skipped before the filter is read.
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(group->tableFilterData.get());
        if (group->Count() == 0 || group->vouchersValue != match.buyIn || !filter ||
            !filter->IsVariantContained(match.variant) || !filter->IsSubVariantContained(match.subVariant) ||
            (filter->specialOnly && !match.isSpecial))
            continue;
        return group;
    }
    return nullptr;
}

}
