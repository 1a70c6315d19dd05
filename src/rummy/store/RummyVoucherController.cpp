#include "rummy/store/RummyVoucherController.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

REGISTER_COMPONENT(RummyVoucherController)

bool RummyVoucherController::HasValidVoucher(const RummySitAndGoMatch& match) const
{
    const auto group = GetVouchersByRummyMatch(match);
    return group && group->EarliestExpireTime() > DateTime::LocalNow();
}

std::shared_ptr<VouchersGroup>
RummyVoucherController::GetVouchersByRummyMatch(const RummySitAndGoMatch& match) const
{
    for (const auto& group : ModelManager::Instance()->m_vouchers) {
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(group->m_tableFilterData.get());
        if (group->Count() == 0 || group->m_vouchersValue != match.m_buy_in || !filter ||
            !filter->IsVariantContained(match.Variant) || !filter->IsSubVariantContained(match.SubVariant))
            continue;
        if (filter->m_specialOnly)
            return match.is_special ? group : nullptr;
        Log(Format("Vouchers - GetVouchersByRummyMatch Found voucher VouchersValue : {0}",
                   group->m_vouchersValue));
        return group;
    }
    return nullptr;
}

}
