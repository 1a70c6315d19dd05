/*
 * Fills the labels from a shared group of vouchers and refreshes them once a second in the
 * CountDown routine. SetData starts the routine only if the view is running; otherwise OnEnabled
 * does so later. The group must keep its vouchers sorted by expiry, because the count comes from a
 * binary search.
 */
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

Routine VoucherView::CountDown()
{
    constexpr int64_t day = 24 * 60 * 60;
    for (;; co_await engine::NextFullSecond()) {
        // Finds the first voucher that expires after now; one that expires at this moment is
        // already out. With ends at 10:00, 12:00, 12:00 and 15:00, three are valid at 11:00.
        const auto byEnd =
            std::ranges::upper_bound(m_voucher->vouchers, DateTime::LocalNow(), {}, &Voucher::expireTime);
        const std::span<const Voucher> valid(byEnd, m_voucher->vouchers.end());
        m_count->SetCount(int(valid.size()));
        if (valid.empty())
            break;
        // The wait is the loop's step, so the count is still refreshed each second without a timer
        // text.
        if (!m_timerText)
            continue;
        const int64_t seconds = DateUtils::TotalSeconds(valid.front().expireTime);
        // A voucher without an end is dated a century ahead.
        m_timerText->Object()->Parent()->SetActive(seconds < 10 * 365 * day);
        m_timerText->SetText(TextOfEnd(valid, seconds));
    }
    Object()->SetActive(false);
}

// The others may last longer, and those that were bought have no end.
std::string VoucherView::TextOfEnd(std::span<const Voucher> valid, int64_t seconds)
{
    // Counts the vouchers that share the earliest end. If two of three do, the text starts with "2
    // end in"; if all do, it is the time alone.
    const auto ending = std::ranges::count(valid, valid.front().expireTime, &Voucher::expireTime);
    const std::string time = wording::TimeLeft(seconds);
    return size_t(ending) == valid.size() ? time
           : ending == 1                  ? "1 ends in " + time
                                          : Format("{0} end in {1}", ending, time);
}

}
