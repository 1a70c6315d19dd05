// Which tutorial a player gets, and its steps. The cards are those that the server deals in these games. The
// counts of games include the match that has just begun.
#pragma once

#include "rummy/tutorial/TutorialOverlays.h"
#include "rummy/tutorial/TutorialTable.h"

namespace rummy {

// Groups of the first-time experiment from this one on get the newer tutorials and the hints on the rules.
constexpr int firstNewTutorialGroup = 12;

class RummyGinTutorial {
public:
    static FTUEType GetTutorialType(int ginGamesPlayed, int experimentFTUE);
    static std::vector<TutorialStep> GetGinTutorialSteps(FTUEType type); // empty for a type without a script
};

class Rummy51Tutorial {
public:
    static FTUEType GetTutorialType(int contractGamesPlayed);
    static std::vector<TutorialStep> GetContractTutorialSteps(FTUEType type);
};

}
