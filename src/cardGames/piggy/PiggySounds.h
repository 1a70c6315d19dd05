/*
 * Gives the piggy bank's cues fixed names in one place, and being inline they exist once however
 * many files include them.
 */
#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the piggy bank.
class PiggySounds {
    using Cue = SoundsController::Cue;
    using Choice = SoundsController::Choice;

public:
    static inline const Cue sleepingMusic{"piggy-sleeping"};
    static inline const Cue awakeMusic{"piggy-awake"};
    static inline const Cue playPiggyBreakSequence{"piggy-break"};
    static inline const Cue playPiggySignSwooshIn{"piggy-sign"};
    static inline const Cue playPiggyPurchaseButtonSFX{"piggy-buy"};
    // The order matters: the success sound comes first, the refusal second.
    static inline const Choice playPiggyDeposit{"piggy-coin", "piggy-refuse"}; // successful?
};

}
