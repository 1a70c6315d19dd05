#pragma once

#include "engine/core/Instance.h"
#include "engine/scene/Template.h"

namespace common::controllers {

// Holds the views that draw a voucher. What the player's vouchers are good for is known further up.
class VoucherController : public engine::Component, public engine::SingleInstance<VoucherController> {
    COMPONENT(VoucherController)

public:
    engine::TemplatePointer m_voucherViewPrefab;
    engine::TemplatePointer m_voucherNoTimerViewPrefab;
    engine::TemplatePointer m_voucherMiniViewPrefab;
    engine::TemplatePointer m_voucherNoTimerMiniViewPrefab;
};

}
