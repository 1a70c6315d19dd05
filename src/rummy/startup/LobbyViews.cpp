/*
 * Brings the lobby's views in line with the models. The views are looked up again at every call,
 * so no reference outlives its scene. The header and the left panel go through Find, which yields
 * nothing outside the lobby scene; the rooms and the sign-in buttons are reached through their own
 * instances.
 */
#include "rummy/startup/LobbyViews.h"

#include "cardGames/lobby/HolidayLayersController.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/SceneUtils.h"
#include "common/popups/ViewManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/header/LobbyHeaderView.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyLeftSocialButtonView.h"

namespace rummy {

namespace {

constexpr int firstLevelWithoutSignInButtons = 50;

// Returns null outside the lobby: the end of a match shows its own copy of the header.
template <class View>
Ref<View> Find()
{
    return LobbyController::Instance()->IsLobbyScene() ? SceneUtils::GetStoredComponent<View>() : nullptr;
}

}

void LobbyViews::Fill()
{
    ViewManager::Instance()->ReadAndSetScalerInfo();
    if (const auto rooms = LobbyMainPanelView::Instance())
        rooms->PopulateRooms();
    ShowBonuses();
    if (const auto panel = Find<LobbyLeftPanelView>())
        panel->BattlePassButtonUpdate();
}

void LobbyViews::ShowBonuses()
{
    if (const auto panel = Find<LobbyLeftPanelView>())
        panel->UpdateBonusView();
}

void LobbyViews::RefreshAfterMatch()
{
    if (const auto bonuses = Find<LobbyLeftPanelView>())
        bonuses->BattlePassButtonUpdate();
    if (const auto rooms = LobbyMainPanelView::Instance())
        rooms->UpdateMultiMetaData();
    if (const auto header = Find<LobbyHeaderView>())
        header->ShowHeaderGems();
}

void LobbyViews::LoadHolidayLayers()
{
    // Without the setting the version is noDecoration. The layers go into the rooms' container, so
    // nothing is loaded while there are no rooms.
    const int version = LocalDataController::Instance()->GetSettingAsInt(
        "HolidayLayerVersionNew", HolidayLayersController::noDecoration);
    if (const auto rooms = LobbyMainPanelView::Instance())
        HolidayLayersController::Instance()->LoadLayers(version, ViewManager::Instance()->Aspect43(),
                                                        rooms->HolidaysContainer());
}

void LobbyViews::UpdateHeader()
{
    const auto header = Find<LobbyHeaderView>();
    // The header can be there before a login has brought a user, and then has no balance to show.
    if (!header || !ModelManager::Instance()->user)
        return;
    header->RefreshHeaderBalance();
    header->AddUserEventListener();
}

void LobbyViews::UpdateProgressBarAvatar()
{
    // The user has to be in the models already, so this belongs after a login.
    if (const auto header = Find<LobbyHeaderView>())
        header->UpdateProgressBarAvatar(*ModelManager::Instance()->user->GetMAvatar(), false);
}

void LobbyViews::ShowSignedInIndicator()
{
    if (const auto header = Find<LobbyHeaderView>())
        header->ShowSignedInIndicatorState();
}

void LobbyViews::SetSocialButtonsState()
{
    const auto user = ModelManager::Instance()->user;
    // Without a user the level is unknown, and the buttons stay as they are. A guest of level 49
    // sees them; one of level 50 doesn't, and neither does a signed-in player.
    if (const auto buttons = LobbyLeftSocialButtonView::Instance(); buttons && user)
        buttons->SetSocialButtonsState(StateController::Instance()->IsGuest() &&
                                       user->GetLevel() < firstLevelWithoutSignInButtons);
}

}
