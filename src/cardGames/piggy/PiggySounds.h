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
        CardGamesSoundsController::Instance()->StartLoop(isSleeping ? m_piggySleeping : m_piggyAwake);
    }
    static void StopPiggyMusic(bool startBGMusic)
    {
        if (const auto sounds = CardGamesSoundsController::Instance())
            sounds->StopLoop(startBGMusic);
    }
    static inline const Cue PlayPiggyBreakSequence{"piggy-break"};
    static inline const Cue PlayPiggySignSwooshIn{"piggy-sign"};
    static inline const Cue PlayPiggyPurchaseButtonSFX{"piggy-buy"};
    static inline const Choice PlayPiggyDeposit{"piggy-coin", "piggy-refuse"}; // successful?

private:
    static inline const Cue m_piggySleeping{"piggy-sleeping"};
    static inline const Cue m_piggyAwake{"piggy-awake"};
};

}
