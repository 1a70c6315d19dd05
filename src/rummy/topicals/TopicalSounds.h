/*
 * Binds each topical sound name to a shared constant cue, which TopicalsInGameView plays by
 * calling it like a function, so no caller spells the names.
 */
#pragma once

#include "common/services/SoundsController.h"

namespace rummy {

// The sounds of the topical events.
class TopicalSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue playTopicalInGameEventBloop1{"event-bloop-1"};
    static inline const Cue playTopicalInGameEventBloop2{"event-bloop-2"};
    static inline const Cue playTopicalInGameEventSparkles1{"event-sparkles-1"};
    static inline const Cue playTopicalInGameEventSparkles2{"event-sparkles-2"};
};

}
