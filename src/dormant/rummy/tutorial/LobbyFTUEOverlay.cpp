/*
 * Connects to the first table after a delay and then hides itself. The experiment's value 1
 * selects the version that waits for EnterTable(); any other value connects without it.
 */
#include "dormant/rummy/tutorial/LobbyFTUEOverlay.h"

#include "common/services/ExperimentsManager.h"
#include "rummy/startup/TableJoiner.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFTUEOverlay, m_anim, EnterTable)

void LobbyFTUEOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    const bool animatedVersion = ExperimentsManager::Instance()->GetValue(experimentLobbyFtue) == 1;
    m_anim->Object()->SetActive(animatedVersion);
    if (!animatedVersion)
        m_connecting = ConnectToTable(1);
}

void LobbyFTUEOverlay::EnterTable()
{
    // A second press during the wait would start another connection.
    if (m_connecting.IsRunning())
        return;
    m_anim->SetTrigger("close");
    m_connecting = ConnectToTable(0.15);
}

Routine LobbyFTUEOverlay::ConnectToTable(double delay)
{
    co_await RealSeconds(delay);
    TableJoiner::Instance()->ConnectToFirstTable();
    HideThis();
}

}
