#pragma once

#include "cardGames/missions/Mission.h"

#include <string>

namespace rummy {

// What a challenge asks the player to do, as rich texts.
struct ChallengeTexts {
    static std::string GetTask(const Challenge& challenge); // "Win 2 matches"
    // Says what counts: "Buy-in from 2,500 on". A mission for customers needs no such line.
    static std::string GetCondition(const Challenge& challenge, MissionTypes mission);
};

}
