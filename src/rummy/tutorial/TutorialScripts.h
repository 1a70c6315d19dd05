// Which tutorial teaches a game's first, second, ... lesson, and its steps. The cards are those that the
// server deals then.
#pragma once

#include "rummy/tutorial/TutorialOverlays.h"
#include "rummy/tutorial/TutorialTable.h"

namespace rummy {

// Groups of the first-time experiment from this one on get the newer tutorials and the hints on the rules.
constexpr int firstNewTutorialGroup = 12;

class RummyGinTutorial {
public:
    static FTUEType GetTutorialType(int lesson, int experimentFTUE);
    static std::vector<TutorialStep> GetGinTutorialSteps(FTUEType type); // empty for a type without a script
};

class Rummy51Tutorial {
public:
    static FTUEType GetTutorialType(int lesson);
    static std::vector<TutorialStep> GetContractTutorialSteps(FTUEType type);
};

}
