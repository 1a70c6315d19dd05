#include "common/store/VoucherController.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(VoucherController)

void VoucherController::Describe(Members<VoucherController>& members)
{
    members.Field("m_voucherViewPrefab", &VoucherController::m_voucherViewPrefab)
        .Field("m_voucherNoTimerViewPrefab", &VoucherController::m_voucherNoTimerViewPrefab)
        .Field("m_voucherMiniViewPrefab", &VoucherController::m_voucherMiniViewPrefab)
        .Field("m_voucherNoTimerMiniViewPrefab", &VoucherController::m_voucherNoTimerMiniViewPrefab);
}

}
