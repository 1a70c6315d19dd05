#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the feast for a grand prize.
class FeastSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue good[3]{{"feast-good-1"}, {"feast-good-2"}, {"feast-good-3"}};
    static inline const Cue cheer{"feast-cheer"};
    static void StartMusic() { CardGamesSoundsController::Instance()->StartLoop(music); }
    static void StopMusic()
    {
        if (const auto sounds = CardGamesSoundsController::Instance()) // The game may be ending.
            sounds->StopLoop(true);
    }

private:
    static inline const Cue music{"feast-music"};
};

}
