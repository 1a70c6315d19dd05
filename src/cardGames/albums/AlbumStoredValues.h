#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the albums.
struct AlbumStoredValues {
    static int ShouldShowAlbumTimesUp()
    {
        return StateController::Instance()->IntOfPlayer("AlbumTimesUp", 1);
    }
    static void SetShowAlbumTimesUp(bool show)
    {
        StateController::Instance()->SetOfPlayer("AlbumTimesUp", show);
    }

    // When the album ends that the player has seen last, in Unix seconds; 0 once the player was told.
    static int64_t LastEnd()
    {
        return engine::data::Preferences::Instance().Long(StateController::Instance()->OfPlayer("AlbumEnd"));
    }
    static void SetLastEnd(int64_t end) { StateController::Instance()->SetOfPlayer("AlbumEnd", end); }

    // The guide of the player's first album, up to its first pack.
    static bool HasSeenGuide() { return CardGamesStateController::IsDue("albumGuideShown"); }
    static void SetHasSeenGuide() { CardGamesStateController::SetOnServer("albumGuideShown", 1); }

    // Whether their unlock popup is due, which is stored on the server.
    static bool GetShouldShowCollectiblesUnlocked()
    {
        return CardGamesStateController::IsDue("collectiblesUnlocked");
    }
    static void SetShouldShowCollectiblesUnlocked()
    {
        CardGamesStateController::SetOnServer("collectiblesUnlocked", 1);
    }
    static void ClearShouldShowCollectiblesUnlocked()
    {
        CardGamesStateController::ClearOnServer("collectiblesUnlocked");
    }
};

}
