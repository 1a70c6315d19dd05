/*
 * Shows at most one connection-error message at a time. A shared flag, owned by the popup's
 * callback and watched through a weak pointer, tells whether the message is still open.
 */
#include "common/popups/ConnectionErrorHandler.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/PerRun.h"

namespace common {

namespace {

// Expires with the popup's callback, also when the popup is removed without calling it.
engine::PerRun<std::weak_ptr<bool>> shownMessage;

}

void ConnectionErrorHandler::ShowInternetConnectionErrorMessage(Callback<> closed)
{
    // The flag can outlive the closing for a moment, so its value is checked as well as its
    // existence.
    if (const auto isOpen = shownMessage->lock(); isOpen && *isOpen)
        return;
    const auto isOpen = std::make_shared<bool>(true);
    *shownMessage = isOpen;
    PopupManager::Instance()->ShowMessagePopup("The server does not answer.\nPlease check your connection.",
                                               PopupManager::AddMode::ShowAndKeep, true,
                                               Unowned([isOpen, closed] {
                                                   // The flag is cleared before closed runs, so closed
                                                   // may itself show a new message, and a second call
                                                   // of this callback does nothing.
                                                   if (std::exchange(*isOpen, false))
                                                       closed();
                                               }));
}

}
