#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

// The sounds of the piggy bank.
class PiggySounds {
    using Cue = SoundsController::Cue;
    using Choice = SoundsController::Choice;

public:
    static void StartPiggyMusicLoop(bool isSleeping)
    {
        CardGamesSoundsController::Instance()->StartLoop(isSleeping ? piggySleeping : piggyAwake);
    }
    static void StopPiggyMusic(bool startBGMusic)
    {
        if (const auto sounds = CardGamesSoundsController::Instance())
            sounds->StopLoop(startBGMusic);
    }
    static inline const Cue playPiggyBreakSequence{"piggy-break"};
    static inline const Cue playPiggySignSwooshIn{"piggy-sign"};
    static inline const Cue playPiggyPurchaseButtonSFX{"piggy-buy"};
    static inline const Choice playPiggyDeposit{"piggy-coin", "piggy-refuse"}; // successful?

private:
    static inline const Cue piggySleeping{"piggy-sleeping"};
    static inline const Cue piggyAwake{"piggy-awake"};
};

}
