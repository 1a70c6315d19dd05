#pragma once

#include "common/goods/VouchersGroup.h"
#include "common/store/VoucherController.h"

namespace cardGames {

// Keeps the player's vouchers in the model up to date as they are received, spent and expire.
class CardGamesVoucherController : public VoucherController {
    COMPONENT(CardGamesVoucherController)

public:
    static Ref<CardGamesVoucherController> Instance()
    {
        return VoucherController::Instance().As<CardGamesVoucherController>();
    }

    Event<> OnVouchersAdded;

    void NewVouchersReceived(const std::vector<VouchersGroup>& vouchers, bool clearOldVouchers);
    // Schedules RemoveExpiredVouchers for one second after the next expiry.
    void FindEarliestVoucherExpiration();
    void RemoveExpiredVouchers();

protected:
    void OnCreated() override;

private:
    void OnBackFromBackground();
    Routine ExpireAt(DateTime time);

    Routine m_expiry;
};

}
