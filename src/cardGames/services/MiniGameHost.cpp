/*
 * Puts the mini game back once popups are gone, muting its close event until just before
 * reopening.
 */
#include "cardGames/services/MiniGameHost.h"

#include "common/popups/PopupManager.h"

namespace cardGames {

void MiniGameHost::ReopenAfterPopups()
{
    triggerCloseEventOnClose = false;
    PopupManager::Instance()->ComeBackTo({this, &MiniGameHost::Reopen});
}

void MiniGameHost::Reopen()
{
    triggerCloseEventOnClose = true;
    OpenMiniGame();
}

}
