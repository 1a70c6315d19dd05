#include "rummy/tutorial/LobbyIntroduction.h"

#include "cardGames/lobby/LobbyContext.h"
#include "rummy/lobby/footer/LobbyFooterController.h"

namespace rummy {

REGISTER_COMPONENT(LobbyIntroduction, m_feature)

// It lies among the overlays, which outlast the lobby's scene.
void LobbyIntroduction::OnFrame()
{
    if (IsGameSceneActive())
        return Remove();
    if (const auto footer = LobbyFooterController::Instance(); footer && m_feature != MetaType::None)
        Object()->SetPosition({footer->GetButtonPosition(m_feature).x, Object()->Position().y, 0});
}

}
