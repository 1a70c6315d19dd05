#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the quests.
class QuestSounds {
    using Cue = SoundsController::Cue;
    using Choice = SoundsController::Choice;

public:
    static inline const Choice QuestSpin{"quest-slider", "quest-spin"}; // slider?
    static inline const Cue MomentumNumber{"momentum-number"};
    static inline const Choice MomentumBar{"momentum-full", "momentum-part"}; // full?
    static inline const Cue MomentumLlvUp{"momentum-level"};
    static inline const Choice QuestBarSlider{"quest-bar-full", "quest-bar-part"}; // full?
    static inline const Cue CollectGlitter{"glitter"};
    static inline const Cue QuestCompleted{"quest-completed"};
    static inline const Cue QuestBag{"quest-bag"};
};

}
