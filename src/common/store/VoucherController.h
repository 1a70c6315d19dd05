#pragma once

#include "engine/core/Instance.h"
#include "engine/scene/Template.h"

namespace common {

// Holds the views that draw a voucher. What the player's vouchers are good for is known further up.
class VoucherController : public Component, public SingleInstance<VoucherController> {
    COMPONENT(VoucherController)

public:
    TemplatePointer m_voucherViewPrefab;
    TemplatePointer m_voucherNoTimerViewPrefab;
    TemplatePointer m_voucherMiniViewPrefab;
    TemplatePointer m_voucherNoTimerMiniViewPrefab;
};

}
