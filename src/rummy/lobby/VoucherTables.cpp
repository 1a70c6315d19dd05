/*
 * Decides on creation whether the button is visible, and gathers the paid tables anew on a click.
 * Both go through the same voucher filter, but the click sees the vouchers as they are by then.
 */
#include "rummy/lobby/VoucherTables.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/popups/PopupManager.h"
#include "rummy/lobby/CountingTables.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/store/RummyVoucherController.h"

namespace rummy {

REGISTER_COMPONENT(VoucherTables, Show)

namespace {

CountingTables Paid()
{
    return CountingTables::Where([](const RummySitAndGoMatch& match) {
        return RummyVoucherController::Instance()->HasValidVoucher(match);
    });
}

}

void VoucherTables::OnCreated()
{
    Object()->SetActive(!IsGameSceneActive() && !Paid().IsEmpty());
}

void VoucherTables::Show()
{
    PopupManager::Instance()->HidePopup();
    Paid().Show();
}

}
