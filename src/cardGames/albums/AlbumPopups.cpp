/*
 * Turns three album announcements into requests to the popup manager: an unlock popup with its
 * sound, a message about an ended album, and a notice or question about the next one. All three
 * pass the same add mode, and nothing is kept between calls.
 */
#include "cardGames/albums/AlbumPopups.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"

namespace cardGames {

static constexpr auto afterOthers = PopupManager::AddMode::DontShowIfPopupShown;

void AlbumPopups::ShowUnlocked(PopupClosedDelegate closed)
{
    PopupManager::Instance()->AddPopupToQueue(
        "CollectiblesUnlockedPopup", afterOthers, std::move(closed), true,
        [](const Ref<SceneObject>&) { AlbumSounds::unlockCollectibles(); });
}

void AlbumPopups::ShowTimesUp(bool hasNextBegun, bool isPrizeWaiting)
{
    // A waiting prize adds its wording to either sentence, so the two flags give four different
    // messages.
    const std::string news = hasNextBegun ? "Your album has ended, and another one is open."
                                          : "Your album has ended. Another one comes soon.";
    PopupManager::Instance()->ShowMessagePopup(isPrizeWaiting ? wording::WithWaitingPrizes(news) : news,
                                               afterOthers, true, {}, "OK");
}

void AlbumPopups::ShowComingSoon(bool showArchiveButton)
{
    const auto popups = PopupManager::Instance();
    if (!showArchiveButton)
        return popups->ShowMessagePopup("The next album is on its way.", afterOthers, true, {}, "OK");
    // Captures nothing, so it can run long after this method has returned.
    const auto showArchive = [] {
        PopupManager::Instance()->Show<AlbumsArchivePopup>(PopupManager::AddMode::ShowAndRemove);
    };
    popups->ShowQuestionPopup(afterOthers, "The album has ended",
                              "The next one is on its way.\nYour old albums are in the archive.", "OK",
                              "To the archive", {}, Unowned(showArchive));
}

}
