#include "cardGames/albums/AlbumPopups.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

static constexpr auto afterOthers = PopupManager::AddMode::DontShowIfPopupShown;

void AlbumPopups::ShowUnlocked(PopupClosedDelegate closed)
{
    PopupManager::Instance()->AddPopupToQueue(
        "CollectiblesUnlockedPopup", afterOthers, std::move(closed), true,
        [](const Ref<SceneObject>&) { AlbumSounds::unlockCollectibles(); });
}

void AlbumPopups::ShowTimesUp()
{
    PopupManager::Instance()->ShowMessagePopup(
        "Thank you for taking part in the album.\nStay tuned for a NEW album COMING SOON!", afterOthers, true,
        {}, "Can't wait!");
}

void AlbumPopups::ShowComingSoon(bool showArchiveButton)
{
    const auto popups = PopupManager::Instance();
    if (!showArchiveButton)
        return popups->ShowMessagePopup("Stay tuned - the new album is COMING SOON!", afterOthers, true, {},
                                        "ok");
    const auto showArchive = [] {
        PopupManager::Instance()->Show<AlbumsArchivePopup>(PopupManager::AddMode::ShowAndRemove);
    };
    popups->ShowQuestionPopup(
        afterOthers, "Time's Up",
        "Thank you for taking part in the album.\nStay tuned for a NEW album\nCOMING SOON!", "ok", "archive",
        {}, Unowned(showArchive));
}

}
