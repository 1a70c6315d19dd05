/*
 * Reads the player, banners and scene from their services, and gives null, 0, an empty list or
 * false where one of these is missing.
 */
#include "cardGames/lobby/LobbyContext.h"

#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/startup/StartWatch.h"
#include "engine/data/Collections.h"

namespace cardGames {

std::shared_ptr<User> SignedInPlayer()
{
    const auto model = ModelManager::Instance();
    return model ? model->user : nullptr;
}

// The 0 without a player fails every check for a level of 1 or more, so callers need no null check
// of their own.
int SignedInLevel()
{
    const auto player = SignedInPlayer();
    return player ? player->GetLevel() : 0;
}

void TellOpeningLevel(int level)
{
    PopupManager::Instance()->ShowMessagePopup(Format("This opens at level {0}.", level),
                                               PopupManager::AddMode::ShowAndRemove);
}

std::vector<MarketingData::ZonePointer> BannersAt(const std::string& location)
{
    const auto marketing = IMSController::Instance();
    if (!marketing)
        return {};
    // A location without banners gives an empty list, just like a missing service.
    return engine::data::GetOrDefault(marketing->bannersByLocations, location);
}

// Looks only at the current scene. HasLeftForMatch also covers the time while another one loads.
bool IsGameSceneActive()
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    return scenes && scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Game;
}

void ReportActivity(const std::string& action)
{
    // Without a StartWatch the report is dropped.
    if (const auto watch = StartWatch::Instance())
        watch->ActionHappened(action);
}

}
