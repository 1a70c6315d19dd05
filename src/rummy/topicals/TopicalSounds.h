#pragma once

#include "common/services/SoundsController.h"

namespace rummy {

// The sounds of the topical events.
class TopicalSounds {
    using Cue = SoundsController::Cue;

public:
    static inline const Cue PlayTopicalWheelStart{"wheel-start"};
    static inline const Cue PlayTopicalWheelStop{"wheel-stop"};
    static void PlayTopicalWheelLoop(bool isLoop) { isLoop ? m_wheel.Loop() : m_wheel(); }
    static void StopTopicalWheelLoop() { m_wheel.Stop(); }
    static inline const Cue PlayTopicalWheelPrize{"wheel-prize"};
    static inline const Cue PlayTopicalInGameEventBloop1{"event-bloop-1"};
    static inline const Cue PlayTopicalInGameEventBloop2{"event-bloop-2"};
    static inline const Cue PlayTopicalInGameEventSparkles1{"event-sparkles-1"};
    static inline const Cue PlayTopicalInGameEventSparkles2{"event-sparkles-2"};

private:
    static inline const Cue m_wheel{"wheel"};
};

}
