/*
 * Gives the quest code shared names for its sounds. A Cue is built from one name and is called
 * like a function; a Choice is built from a pair of names.
 */
#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the quests.
class QuestSounds {
    using Cue = SoundsController::Cue;
    using Choice = SoundsController::Choice;

public:
    static inline const Choice questSpin{"quest-slider", "quest-spin"};            // slider?
    static inline const Choice momentumBar{"momentum-full", "momentum-part"};      // full?
    static inline const Choice questBarSlider{"quest-bar-full", "quest-bar-part"}; // full?
    static inline const Cue collectGlitter{"glitter"};
    static inline const Cue questCompleted{"quest-completed"};
    static inline const Cue questBag{"quest-bag"};
};

}
