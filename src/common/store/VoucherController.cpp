/*
 * Registers the component with its four template fields and has no logic of its own.
 */
#include "common/store/VoucherController.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(VoucherController, voucherViewPrefab, voucherNoTimerViewPrefab, voucherMiniViewPrefab,
                   voucherNoTimerMiniViewPrefab)

}
