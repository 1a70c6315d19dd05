#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the feast for a grand prize.
class FeastSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue good[3]{{"feast-good-1"}, {"feast-good-2"}, {"feast-good-3"}};
    static inline const Cue cheer{"feast-cheer"};
    static inline const Cue music{"feast-music"};
};

}
