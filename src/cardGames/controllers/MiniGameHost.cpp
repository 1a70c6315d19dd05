/*
 * Brings the mini game back once the last popup has closed, with its close event held off in
 * between.
 */
#include "cardGames/controllers/MiniGameHost.h"

#include "common/controllers/PopupManager.h"

namespace cardGames::controllers {

using common::controllers::PopupManager;

void MiniGameHost::ReopenAfterPopups()
{
    trigerCloseEventOnClose = false;
    auto& lastClosed = PopupManager::Instance()->OnLastPopupClosed;
    // Removed before it is added, so two calls in a row still reopen the game once.
    lastClosed.Remove(this, &MiniGameHost::Reopen);
    lastClosed.Add(this, &MiniGameHost::Reopen);
}

void MiniGameHost::Reopen()
{
    PopupManager::Instance()->OnLastPopupClosed.Remove(this, &MiniGameHost::Reopen);
    trigerCloseEventOnClose = true;
    OpenMiniGame();
}

}
