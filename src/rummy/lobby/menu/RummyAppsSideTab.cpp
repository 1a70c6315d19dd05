/*
 * Shows the rows of linked games and keeps the blocker in step with the slider. LinkTo also serves
 * the popup, which passes another place.
 */
#include "rummy/lobby/menu/RummyAppsSideTab.h"

#include "cardGames/services/WebExternalController.h"
#include "common/services/LocalDataController.h"
#include "common/widgets/RectTransformSlider.h"
#include "rummy/lobby/menu/SupportLinks.h"

namespace rummy {

REGISTER_COMPONENT(RummyAppsSideTab, m_gameType, m_rows, m_blocker, m_slider, OnClick)

namespace {
const std::string sidebar = "Sidebar";
}

std::string RummyAppsSideTab::LinkTo(GameType game, const std::string& place)
{
    const std::string name = engine::NameOf(game);
    // Only the setting's name is swapped. Marrowfell in "Sidebar" reads
    // "GinRedirectionLink_Sidebar" but falls back to the link "Marrowfell", while Orwyn uses its
    // own name for both.
    const std::string setting = game == GameType::Marrowfell ? "Gin" : name;
    return LocalDataController::Instance()->GetSetting(setting + "RedirectionLink_" + place,
                                                       DeployedLink(name));
}

void RummyAppsSideTab::OnFirstFrame()
{
    ShowBlocker(false);
    m_slider->OnPanelOpened.Add(this, &RummyAppsSideTab::ShowBlocker, true);
    m_slider->OnPanelClosed.Add(this, &RummyAppsSideTab::ShowBlocker, false);
    // A row's position is cast to GameType, so the rows must follow the enum's order.
    for (const auto& row : m_rows->Children())
        row->SetActive(row->SiblingIndex() != int(m_gameType) &&
                       !LinkTo(GameType(row->SiblingIndex()), sidebar).empty());
}

void RummyAppsSideTab::OnClick(Ref<SceneObject> button)
{
    WebExternalController::OpenUrl(LinkTo(GameType(button->SiblingIndex()), sidebar));
}

}
