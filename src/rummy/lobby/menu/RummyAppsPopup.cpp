/*
 * Shows a row for each other game that has a link and opens that link on a click. Rows are tied to
 * games by position alone.
 */
#include "rummy/lobby/menu/RummyAppsPopup.h"

#include "cardGames/services/WebExternalController.h"

namespace rummy {

namespace {
const std::string appsPopup = "AppsPopup";
}

REGISTER_COMPONENT(RummyAppsPopup, m_gameType, OnClick)

bool RummyAppsPopup::HasGames()
{
    // Static, so it cannot consult m_gameType and names the other games itself.
    return std::ranges::any_of(std::array{GameType::Orwyn, GameType::Pellwick}, [](GameType game) {
        return !RummyAppsSideTab::LinkTo(game, appsPopup).empty();
    });
}

void RummyAppsPopup::OnCreated()
{
    PopupBase::OnCreated();
    // Row 0 is Marrowfell and stays hidden by default; row 1, Orwyn, shows if it has a link.
    for (const auto& row : Need("Rows")->Children())
        row->SetActive(row->SiblingIndex() != int(m_gameType) &&
                       !RummyAppsSideTab::LinkTo(GameType(row->SiblingIndex()), appsPopup).empty());
}

void RummyAppsPopup::OnClick(Ref<SceneObject> row)
{
    WebExternalController::OpenUrl(RummyAppsSideTab::LinkTo(GameType(row->SiblingIndex()), appsPopup));
}

}
