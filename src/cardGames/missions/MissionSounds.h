#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the missions.
class MissionSounds {
    using Cue = SoundsController::Cue;

public:
    enum class MissionSFX {
        slider_open,
        slider_barFull,
        show_mission_popup,
        challenge_complete,
        mission_complete
    };
    static void PlayMissionSFX(MissionSFX missionSFX) { m_mission_sfx[size_t(missionSFX)](); }
    static inline const Cue PlayMissionsUnlocked{"missions-unlocked"};

private:
    static inline const Cue m_mission_sfx[] = {{"mission-slider"},
                                               {"mission-bar-full"},
                                               {"mission-popup"},
                                               {"mission-challenge"},
                                               {"mission-complete"}};
};

}
