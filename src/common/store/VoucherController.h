#pragma once

#include "engine/scene/Instance.h"
#include "engine/scene/Template.h"

namespace common {

// Holds the templates that draw a voucher. A higher layer knows which tables the player's vouchers pay for.
class VoucherController : public Component, public SingleInstance<VoucherController> {
    COMPONENT(VoucherController)

public:
    TemplatePointer voucherViewPrefab;
    TemplatePointer voucherNoTimerViewPrefab;
    TemplatePointer voucherMiniViewPrefab;
    TemplatePointer voucherNoTimerMiniViewPrefab;
};

}
