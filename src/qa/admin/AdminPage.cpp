/*
 * Gives the admin pages their shared steps: closing the panel, reading a number and passing it to
 * a method of the controller.
 */
#include "qa/admin/AdminPage.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Numbers.h"

namespace qa {

Ref<QAAdminPanelController> AdminPage::CloseForAdmin()
{
    PopupManager::Instance()->HidePopup();
    return Admin::Instance();
}

std::optional<int> AdminPage::NumberIn(const Input& input)
{
    return engine::data::ParseNumber<int>(input->Text());
}

void AdminPage::Change(const Input& input, void (Admin::*change)(int value))
{
    const auto admin = CloseForAdmin();
    // The panel is closed by now in either case. "12" calls the method with 12, and "abc" calls
    // nothing.
    if (const auto value = NumberIn(input))
        (admin.Get()->*change)(*value);
}

void AdminPage::ClearFlags(std::initializer_list<const char*> flags)
{
    for (const char* flag : flags)
        ServerPlayerStateController::Instance()->Set(flag, 0);
}

}
