/*
 * Gathers the sound cues of the contests under constants, so that callers do not repeat the cue
 * names. A cue is played by calling it, as ContestWinPopup does.
 */
#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the contests.
class ContestSounds {
    using Cue = SoundsController::Cue;

public:
    // Being inline, each constant is one object for the whole program and needs no definition in a
    // source file.
    static inline const Cue triggerBounce{"contest-bounce"};
    static inline const Cue triggerBounceX3{"contest-bounces"};
    static inline const Cue triggerShootUp{"contest-shoot-up"};
    static inline const Cue triggerBigWing{"contest-big-win"};
    static inline const Cue triggerSmallWin{"contest-small-win"};
    static inline const Cue triggerNumberGrowing{"contest-number"};
    static inline const Cue triggerSmallTrail{"contest-trail"};
    static inline const Cue triggerSwitchPlaces{"contest-switch"};
    static inline const Cue triggerSnapToPosition{"contest-snap"};
    static inline const Cue triggerTooltipAppear{"contest-tooltip"};
    static inline const Cue triggerSlide{"contest-slide"};
    static inline const Cue triggerEnter{"contest-enter"};
};

}
