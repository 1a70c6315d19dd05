#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/popups/OverlaysManager.h"

namespace cardGames {

void CardGamesPopupManager::ShowCollectiblesUnlockedPopup(Mode mode, Closed closed)
{
    AddPopupToQueue("CollectiblesUnlockedPopup", mode, closed, true,
                    [](const Ref<SceneObject>&) { AlbumSounds::UnlockCollectibles(); });
}

void CardGamesPopupManager::ShowCollectiblesLobbyFTUE()
{
    if (const auto albums = Feature::Find("Collectibles"))
        OverlaysManager::Instance()->Introduce(*albums);
    AlbumStoredValues::ClearShouldShowCollectiblesUnlocked();
}

void CardGamesPopupManager::ShowAlbumsArchivePopup(Mode mode)
{
    ShowLarge<AlbumsArchivePopup>(mode);
}

void CardGamesPopupManager::ShowAlbumsTimesUpPopup(Mode mode)
{
    ShowMessagePopup("Thank you for taking part in the album.\nStay tuned for a NEW album COMING SOON!", mode,
                     true, {}, "Can't wait!");
}

void CardGamesPopupManager::ShowAlbumsComingSoonPopup(Mode mode, bool showArchiveButton)
{
    if (!showArchiveButton)
        return ShowMessagePopup("Stay tuned - the new album is COMING SOON!", mode, true, {}, "ok");
    ShowQuestionPopup(mode, "Time's Up",
                      "Thank you for taking part in the album.\nStay tuned for a NEW album\nCOMING SOON!",
                      "ok", "archive", {}, {this, &CardGamesPopupManager::ShowAlbumsArchive});
}

}
