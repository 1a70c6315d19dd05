#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// What the albums announce. Each waits for the popups that are open.
struct AlbumPopups {
    static void ShowUnlocked(PopupClosedDelegate closed);
    // Whoever was away when the album ended has received the uncollected prizes with this sign-in.
    static void ShowTimesUp(bool hasNextBegun, bool wasAway);
    static void ShowComingSoon(bool showArchiveButton);
};

}
