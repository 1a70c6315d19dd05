/*
 * Plays a mission sound by using the enum value as an index into a table of cues, so callers never
 * handle cue names.
 */
#pragma once

#include "common/services/SoundsController.h"

namespace cardGames {

// The sounds of the missions.
class MissionSounds {
    using Cue = SoundsController::Cue;

public:
    enum class MissionSFX { SliderOpen, SliderBarFull, ShowMissionPopup, ChallengeComplete, MissionComplete };
    static void PlayMissionSFX(MissionSFX missionSFX) { missionSfx[size_t(missionSFX)](); }

private:
    // Must keep the order and length of MissionSFX, as nothing checks the index: ChallengeComplete
    // is 3 and so plays "mission-challenge".
    static inline const Cue missionSfx[] = {{"mission-slider"},
                                            {"mission-bar-full"},
                                            {"mission-popup"},
                                            {"mission-challenge"},
                                            {"mission-complete"}};
};

}
