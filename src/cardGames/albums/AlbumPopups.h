#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// What the albums announce. Each waits for the popups that are open.
struct AlbumPopups {
    static void ShowUnlocked(PopupClosedDelegate closed);
    static void ShowTimesUp(bool hasNextBegun, bool isPrizeWaiting);
    static void ShowComingSoon(bool showArchiveButton);
};

}
