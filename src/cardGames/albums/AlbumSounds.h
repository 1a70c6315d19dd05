/*
 * Holds the cues that album code plays by calling them like functions, and picks the right one
 * when a set is opened. The cues are inline static constants, so the source files that include
 * this header share one object for each. SetOpened looks at the album's asset first and at the set
 * number only after that.
 */
#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the albums.
class AlbumSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue packInGame{"pack"};
    static inline const Cue rarityManiaPackInGame{"pack-rare"};
    static inline const Cue unlockCollectibles{"album-unlocked"};
    static inline const Cue playAlbumButtonClicked{"album-button"};
    static inline const Cue collectibleUnlocked{"album-card"};
    static inline const Cue turnPage{"album-page"};
    static inline const Cue packClicked{"pack-click"};
    static inline const Cue packGlows{"pack-glow"};
    static inline const Cue packMoves{"pack-move"};
    static inline const Cue packTears{"pack-tear"};
    static inline const Cue cardRevealed{"album-reveal"};
    static inline const Cue setCompleted{"album-set-complete"};
    static inline const Cue albumCompleted{"album-complete"};
    static inline const Cue giftPage{"gift-page"};
    static inline const Cue giftOpened{"gift-open"};
    static inline const Cue reactivationIntroSfx{"album-return"};
    static inline const Cue spinWildcard{"wildcard-spin"};
    static inline const Cue wildcardWhoosh{"wildcard-whoosh"};
    static inline const Cue wildcardSwapClick{"wildcard-click"};
    static inline const Cue wildcardSwapIntro{"wildcard-intro"};
    static inline const Cue wildcardSwapMusic{"wildcard-music"};
    // Set 1 plays the first entry and set 16 the last, while 0 or 17 stays silent. For the asset
    // with one sound the set number isn't checked.
    static void SetOpened(int clientAsset, int set) // counted from 1
    {
        if (clientAsset == assetWithOneSound)
            collection();
        else if (set >= 1 && set <= int(sets.size()))
            sets[size_t(set - 1)]();
    }

private:
    // Compared with the client asset, not with the album's id.
    static constexpr int assetWithOneSound = 2;
    static inline const Cue collection{"album-collection"};
    // The position is the set number less one. SetOpened takes its upper bound from the array's
    // size.
    static inline const std::array<Cue, 16> sets{
        Cue{"album-set-1"},  Cue{"album-set-2"},  Cue{"album-set-3"},  Cue{"album-set-4"},
        Cue{"album-set-5"},  Cue{"album-set-6"},  Cue{"album-set-7"},  Cue{"album-set-8"},
        Cue{"album-set-9"},  Cue{"album-set-10"}, Cue{"album-set-11"}, Cue{"album-set-12"},
        Cue{"album-set-13"}, Cue{"album-set-14"}, Cue{"album-set-15"}, Cue{"album-set-16"}};
};

}
