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
    static inline const Cue PackTears{"pack-tear"};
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
    static void SetOpened(int clientAsset, int set) // counted from 1
    {
        if (clientAsset == assetWithOneSound)
            m_collection();
        else if (set >= 1 && set <= int(m_sets.size()))
            m_sets[size_t(set - 1)]();
    }
    static void StartWildcardSwapMusic()
    {
        CardGamesSoundsController::Instance()->StartLoop(m_wildcardSwapMusic);
    }
    static void StopWildcardSwapMusic(bool playBG)
    {
        CardGamesSoundsController::Instance()->StopLoop(playBG);
    }

private:
    static constexpr int assetWithOneSound = 2;
    static inline const Cue m_collection{"album-collection"};
    static inline const std::array<Cue, 16> m_sets{
        Cue{"album-set-1"},  Cue{"album-set-2"},  Cue{"album-set-3"},  Cue{"album-set-4"},
        Cue{"album-set-5"},  Cue{"album-set-6"},  Cue{"album-set-7"},  Cue{"album-set-8"},
        Cue{"album-set-9"},  Cue{"album-set-10"}, Cue{"album-set-11"}, Cue{"album-set-12"},
        Cue{"album-set-13"}, Cue{"album-set-14"}, Cue{"album-set-15"}, Cue{"album-set-16"}};
    static inline const Cue m_wildcardSwapMusic{"wildcard-music"};
};

}
