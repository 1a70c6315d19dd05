#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the albums.
class AlbumSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue PackInGame{"pack"};
    static inline const Cue RarityManiaPackInGame{"pack-rare"};
    static inline const Cue UnlockCollectibles{"album-unlocked"};
    static inline const Cue PlayAlbumButtonClicked{"album-button"};
    static inline const Cue CollectibleUnlocked{"album-card"};
    static inline const Cue TurnPage{"album-page"};
    static inline const Cue PackClicked{"pack-click"};
    static inline const Cue PackGlows{"pack-glow"};
    static inline const Cue PackMoves{"pack-move"};
    static inline const Cue CardRevealed{"album-reveal"};
    static inline const Cue SetCompleted{"album-set-complete"};
    static inline const Cue AlbumCompleted{"album-complete"};
    static inline const Cue GiftPage{"gift-page"};
    static inline const Cue GiftOpened{"gift-open"};
    static inline const Cue ReactivationIntroSfx{"album-return"};
    static inline const Cue SpinWildcard{"wildcard-spin"};
    static inline const Cue WildcardWhoosh{"wildcard-whoosh"};
    static inline const Cue WildcardSwapClick{"wildcard-click"};
    static inline const Cue WildcardSwapIntro{"wildcard-intro"};
    static void StartWildcardSwapMusic()
    {
        CardGamesSoundsController::Instance()->StartLoop(m_wildcardSwapMusic);
    }
    static void StopWildcardSwapMusic(bool playBG)
    {
        CardGamesSoundsController::Instance()->StopLoop(playBG);
    }

private:
    static inline const Cue m_wildcardSwapMusic{"wildcard-music"};
};

}
