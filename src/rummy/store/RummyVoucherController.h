#pragma once

#include "cardGames/rewards/CardGamesVoucherController.h"

namespace rummy {

class RummySitAndGoMatch;

// Knows which of the player's vouchers pay for a rummy table.
class RummyVoucherController final : public CardGamesVoucherController {
    COMPONENT(RummyVoucherController)

public:
    static Ref<RummyVoucherController> Instance()
    {
        return VoucherController::Instance().As<RummyVoucherController>();
    }

    // Removes the voucher that has paid for a seat at the table. Not every server has told its id before.
    void UseVoucher(const std::string& voucherId, const RummySitAndGoMatch& match);
    // Whether a voucher that has not expired would pay for the table.
    bool HasValidVoucher(const RummySitAndGoMatch& match) const;
    // What a match at the table costs, as a rich text: the buy-in, or the voucher that pays it.
    std::string PriceOf(const RummySitAndGoMatch& match) const;
    // Returns null if no voucher applies.
    std::shared_ptr<VouchersGroup> GetVouchersByRummyMatch(const RummySitAndGoMatch& match) const;
    std::shared_ptr<VouchersGroup>
    GetVouchersByRummyMatch(const std::shared_ptr<const RummySitAndGoMatch>& match) const
    {
        return match ? GetVouchersByRummyMatch(*match) : nullptr;
    }
};

}
