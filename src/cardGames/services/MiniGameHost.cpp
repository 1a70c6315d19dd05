#include "cardGames/services/MiniGameHost.h"

#include "common/popups/PopupManager.h"

namespace cardGames {

void MiniGameHost::ReopenAfterPopups()
{
    triggerCloseEventOnClose = false;
    auto& lastClosed = PopupManager::Instance()->OnLastPopupClosed;
    lastClosed.Remove(this, &MiniGameHost::Reopen);
    lastClosed.Add(this, &MiniGameHost::Reopen);
}

void MiniGameHost::Reopen()
{
    PopupManager::Instance()->OnLastPopupClosed.Remove(this, &MiniGameHost::Reopen);
    triggerCloseEventOnClose = true;
    OpenMiniGame();
}

}
