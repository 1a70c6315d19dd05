#include "common/store/VoucherView.h"

#include "engine/scene/NextFullSecond.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(VoucherView, m_count, m_timerText, m_valueText)

void VoucherView::SetData(std::shared_ptr<const VouchersGroup> voucher)
{
    m_voucher = std::move(voucher);
    m_count->SetCount(m_voucher->Count());
    m_valueText->SetText(wording::ShortAmount(m_voucher->vouchersValue));
    if (IsRunning())
        OnEnabled();
}

void VoucherView::OnEnabled()
{
    m_countdown.Stop();
    if (m_voucher)
        m_countdown = CountDown();
}

// The others may last longer, and those that were bought have no end.
std::string VoucherView::TextOfEnd(int64_t seconds) const
{
    const DateTime end = m_voucher->EarliestExpireTime();
    const auto ending = std::ranges::count(m_voucher->vouchers, end, &Voucher::expireTime);
    const std::string time = wording::TimeLeft(seconds);
    return ending == m_voucher->Count() ? time
           : ending == 1                ? "1 ends in " + time
                                        : Format("{0} end in {1}", ending, time);
}

Routine VoucherView::CountDown()
{
    constexpr int64_t day = 24 * 60 * 60;
    for (;;) {
        const int64_t seconds = DateUtils::TotalSeconds(m_voucher->EarliestExpireTime());
        if (seconds <= 0)
            break;
        if (m_timerText) {
            // A voucher without an end is dated a century ahead.
            m_timerText->Object()->Parent()->SetActive(seconds < 10 * 365 * day);
            m_timerText->SetText(TextOfEnd(seconds));
        }
        co_await engine::NextFullSecond();
    }
    Object()->SetActive(m_voucher->Count() > 1); // The others follow.
}

}
