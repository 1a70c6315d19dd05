#include "common/store/VoucherController.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(VoucherController, m_voucherViewPrefab, m_voucherNoTimerViewPrefab,
                   m_voucherMiniViewPrefab, m_voucherNoTimerMiniViewPrefab)

}
