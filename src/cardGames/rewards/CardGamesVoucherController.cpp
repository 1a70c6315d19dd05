/*
 * Merges received vouchers into the groups that the model owns and removes them when they expire.
 * A single pending wait, m_expiry, is aimed at the earliest expiry among the groups. It is set
 * anew after vouchers arrive, after a removal and on the return from the background, so code that
 * changes the groups has to call FindEarliestVoucherExpiration afterwards.
 */
#include "cardGames/rewards/CardGamesVoucherController.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(CardGamesVoucherController)

namespace {

std::vector<std::shared_ptr<VouchersGroup>>& Owned()
{
    return ModelManager::Instance()->vouchers;
}

std::string DescribeOwned()
{
    std::string text;
    for (const auto& group : Owned())
        text += (text.empty() ? "" : ":") + group->ToString();
    return text;
}

bool CanMerge(const VouchersGroup& a, const VouchersGroup& b)
{
    // Filters are compared by content if both groups have one. Otherwise the pointers are
    // compared, which are equal only if both are null: a group with a filter never merges with one
    // without.
    const auto &first = a.tableFilterData, &second = b.tableFilterData;
    return a.vouchersValue == b.vouchersValue && (first && second ? *first == *second : first == second);
}

}

void CardGamesVoucherController::OnCreated()
{
    if (const auto background = BackgroundController::Instance())
        background->OnBackFromBackground.Add(this, &CardGamesVoucherController::OnBackFromBackground);
}

void CardGamesVoucherController::NewVouchersReceived(const std::vector<VouchersGroup>& vouchers,
                                                     bool clearOldVouchers)
{
    std::string received;
    for (const VouchersGroup& group : vouchers)
        received += (received.empty() ? "" : ":") + group.ToString();
    // Logged before the list is cleared, while the old vouchers can still be described.
    if (!vouchers.empty() || !Owned().empty())
        Log(Format("Vouchers received: [{0}], {1} [{2}]", received,
                   clearOldVouchers ? "in place of" : "besides", DescribeOwned()));

    if (clearOldVouchers)
        Owned().clear();
    // The search also covers groups added earlier in this loop, so two equal groups within one
    // delivery end up as one.
    for (const VouchersGroup& group : vouchers) {
        const auto same =
            std::ranges::find_if(Owned(), [&](const auto& owned) { return CanMerge(*owned, group); });
        if (same != Owned().end())
            (*same)->AddVouchersGroup(group);
        else
            Owned().push_back(std::make_shared<VouchersGroup>(group));
    }
    FindEarliestVoucherExpiration();
    OnVouchersAdded.Raise();
}

void CardGamesVoucherController::FindEarliestVoucherExpiration()
{
    std::optional<DateTime> earliest;
    // Groups without vouchers are passed over before their expiry is asked for.
    for (const auto& group : Owned())
        if (group->Count() > 0 && (!earliest || group->EarliestExpireTime() < *earliest))
            earliest = group->EarliestExpireTime();
    // The former wait ends even if no voucher is left, so that no outdated one fires later.
    m_expiry.Stop();
    if (earliest)
        m_expiry = ExpireAt(*earliest + TimeSpan::FromSeconds(1));
}

Routine CardGamesVoucherController::ExpireAt(DateTime time)
{
    // A negative count becomes 0, so a time that has passed leads to the removal without further
    // delay.
    co_await RealSeconds(double(std::max<int64_t>(DateUtils::TotalSeconds(time), 0)));
    RemoveExpiredVouchers();
    FindEarliestVoucherExpiration();
}

// The copied pointers share ownership, so a group stays alive during the loop even if the model's
// list is cleared meanwhile.
void CardGamesVoucherController::RemoveExpiredVouchers()
{
    const auto groups = Owned(); // a listener may receive further vouchers
    for (const auto& group : groups)
        group->RemoveExpiredVouchers();
}

void CardGamesVoucherController::OnBackFromBackground()
{
    FindEarliestVoucherExpiration();
}

}
