#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the contests.
class ContestSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue Trigger_Bounce{"contest-bounce"};
    static inline const Cue Trigger_BounceX3{"contest-bounces"};
    static inline const Cue Trigger_ShootUp{"contest-shoot-up"};
    static inline const Cue Trigger_BigWing{"contest-big-win"};
    static inline const Cue Trigger_SmallWin{"contest-small-win"};
    static inline const Cue Trigger_NumberGrowing{"contest-number"};
    static inline const Cue Trigger_SmallTrail{"contest-trail"};
    static inline const Cue Trigger_SwitchPlaces{"contest-switch"};
    static inline const Cue Trigger_SnapToPosition{"contest-snap"};
    static inline const Cue Trigger_TooltipAppear{"contest-tooltip"};
    static inline const Cue Trigger_Slide{"contest-slide"};
    static inline const Cue Trigger_Enter{"contest-enter"};
};

}
