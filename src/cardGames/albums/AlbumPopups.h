#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// What the albums announce. Each waits for the popups that are open.
struct AlbumPopups {
    static void ShowUnlocked(PopupClosedDelegate closed);
    static void ShowTimesUp(bool hasNextBegun);
    static void ShowComingSoon(bool showArchiveButton);

    // What becomes of unopened packs, on a server that announces leftovers.
    static std::string PacksFor(const std::string& nextAlbum);
};

}
