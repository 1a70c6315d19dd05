/*
 * Subscribes to the machine's reports of addresses that were not opened and queues a popup for
 * each: a plain message for an e-mail, a question with a copy button for a page.
 */
#include "common/platform/UnopenedPages.h"

#include "common/popups/PopupManager.h"
#include "common/popups/QuestionPopup.h"
#include "engine/device/Machine.h"
#include "engine/text/Markup.h"

namespace common {

using engine::device::Machine;

REGISTER_COMPONENT(UnopenedPages)

void UnopenedPages::OnCreated()
{
    if (const auto machine = Machine::Instance())
        machine->NotOpened.Add(this, &UnopenedPages::Show);
}

void UnopenedPages::Show(const std::string& address)
{
    constexpr auto mode = PopupManager::AddMode::ShowAndKeepVisible;
    if (address.starts_with("mailto:"))
        return PopupManager::Instance()->ShowMessagePopup(
            "No program on this computer has opened the e-mail.", mode);
    // Captures the address by value, because the queue may fill the popup after Show has returned.
    const auto fill = [address](QuestionPopup& popup) {
        // The rest names the player, and is too long to be read.
        const std::string page = address.substr(0, address.find('?'));
        popup.SetTexts({},
                       "No program on this computer has opened this page:\n" + engine::text::Literal(page) +
                           "\n\nYou can copy the address, and open it yourself.",
                       "OK", "Copy");
        // Copies the whole address, although the text shows it only up to the question mark:
        // page?a=1 appears as page.
        popup.noAction = Unowned([address] { Machine::SetClipboard(address); });
    };
    PopupManager::Instance()->AddPopupToQueue<QuestionPopup>("QuestionPopup", mode, {}, fill);
}

}
