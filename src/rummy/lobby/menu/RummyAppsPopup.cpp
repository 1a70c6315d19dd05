#include "rummy/lobby/menu/RummyAppsPopup.h"

#include "cardGames/services/WebExternalController.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/menu/SupportLinks.h"

namespace rummy {

namespace {

// By row. Each setting overrides the deployment's link of the game's name.
constexpr std::array popupLinkSettings{"GinRedirectionLink_AppsPopup", "OrwynRedirectionLink_AppsPopup",
                                       "PellwickRedirectionLink_AppsPopup"};

}

REGISTER_COMPONENT(RummyAppsPopup, m_gameType, OnClick)

void RummyAppsPopup::OnCreated()
{
    PopupBase::OnCreated();
    for (const auto& row : Need("Rows")->Children())
        row->SetActive(row->SiblingIndex() != int(m_gameType));
}

void RummyAppsPopup::OnClick(Ref<SceneObject> row)
{
    const int index = row->SiblingIndex();
    WebExternalController::OpenUrl(LocalDataController::Instance()->GetSetting(
        popupLinkSettings.at(size_t(index)), DeployedLink(engine::NameOf(GameType(index)))));
}

}
