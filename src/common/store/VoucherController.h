#pragma once

#include "engine/core/Instance.h"
#include "engine/scene/Template.h"

namespace common {

// Holds the templates that draw a voucher. A higher layer knows which tables the player's vouchers pay for.
class VoucherController : public Component, public SingleInstance<VoucherController> {
    COMPONENT(VoucherController)

public:
    TemplatePointer m_voucherViewPrefab;
    TemplatePointer m_voucherNoTimerViewPrefab;
    TemplatePointer m_voucherMiniViewPrefab;
    TemplatePointer m_voucherNoTimerMiniViewPrefab;
};

}
