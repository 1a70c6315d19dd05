#include "rummy/lobby/menu/RummyAppsSideTab.h"

#include "cardGames/services/WebExternalController.h"
#include "common/services/LocalDataController.h"
#include "common/widgets/RectTransformSlider.h"
#include "rummy/lobby/menu/SupportLinks.h"

namespace rummy {

REGISTER_COMPONENT(RummyAppsSideTab, m_gameType, m_rows, m_blocker, m_slider, OnClick)

namespace {

// By row. Each setting overrides the deployment's link of the game's name.
constexpr std::array linkSettings{"GinRedirectionLink_Sidebar", "OrwynRedirectionLink_Sidebar",
                                  "PellwickRedirectionLink_Sidebar"};

}

void RummyAppsSideTab::OnFirstFrame()
{
    ShowBlocker(false);
    m_slider->OnPanelOpened.Add(this, &RummyAppsSideTab::ShowBlocker, true);
    m_slider->OnPanelClosed.Add(this, &RummyAppsSideTab::ShowBlocker, false);
    for (const auto& row : m_rows->Children())
        row->SetActive(row->SiblingIndex() != int(m_gameType));
}

void RummyAppsSideTab::OnClick(Ref<SceneObject> button)
{
    const int row = button->SiblingIndex();
    WebExternalController::OpenUrl(LocalDataController::Instance()->GetSetting(
        linkSettings.at(row), DeployedLink(engine::NameOf(GameType(row)))));
}

}
