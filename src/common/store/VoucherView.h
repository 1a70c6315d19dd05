#pragma once

#include "common/goods/VouchersGroup.h"

#include "engine/ui/Badge.h"

#include <span>

namespace common {

// Shows the value and the number of a group of vouchers. With a timer text it counts down to their expiry.
// It hides itself when all of them have expired.
class VoucherView final : public Component {
    COMPONENT(VoucherView)

public:
    // The countdown follows the group while vouchers are added or spent.
    void SetData(std::shared_ptr<const VouchersGroup> voucher);
    void SetData(const VouchersGroup& voucher) { SetData(std::make_shared<const VouchersGroup>(voucher)); }

protected:
    void OnEnabled() override;

private:
    Routine CountDown();
    static std::string TextOfEnd(std::span<const Voucher> valid, int64_t seconds);

    Ref<ui::Badge> m_count;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_valueText;
    std::shared_ptr<const VouchersGroup> m_voucher;
    Routine m_countdown;
};

}
