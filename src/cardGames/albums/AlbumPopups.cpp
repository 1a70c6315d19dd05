#include "cardGames/albums/AlbumPopups.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "common/popups/PopupManager.h"
#include "foundation/EndOfSeason.h"

namespace cardGames {

static constexpr auto afterOthers = PopupManager::AddMode::DontShowIfPopupShown;

void AlbumPopups::ShowUnlocked(PopupClosedDelegate closed)
{
    PopupManager::Instance()->AddPopupToQueue(
        "CollectiblesUnlockedPopup", afterOthers, std::move(closed), true,
        [](const Ref<SceneObject>&) { AlbumSounds::unlockCollectibles(); });
}

void AlbumPopups::ShowTimesUp(bool hasNextBegun)
{
    const std::string end = hasNextBegun ? "Your album has ended, and a new one is open."
                                         : "Your album has ended, and the next one is on its way.";
    PopupManager::Instance()->ShowMessagePopup(foundation::TellEndOfSeason(end, ' ' + PacksFor("it")),
                                               afterOthers, true, {}, "OK");
}

std::string AlbumPopups::PacksFor(const std::string& nextAlbum)
{
    constexpr int carriedPacks = 20;
    return Format("Your best {0} unopened packs are kept for {1}, and the others become stars.", carriedPacks,
                  nextAlbum);
}

void AlbumPopups::ShowComingSoon(bool showArchiveButton)
{
    const auto popups = PopupManager::Instance();
    if (!showArchiveButton)
        return popups->ShowMessagePopup("The next album is on its way.", afterOthers, true, {}, "OK");
    const auto showArchive = [] {
        PopupManager::Instance()->Show<AlbumsArchivePopup>(PopupManager::AddMode::ShowAndRemove);
    };
    popups->ShowQuestionPopup(afterOthers, "The album has ended",
                              "The next one is on its way.\nYour old albums are in the archive.", "OK",
                              "To the archive", {}, Unowned(showArchive));
}

}
