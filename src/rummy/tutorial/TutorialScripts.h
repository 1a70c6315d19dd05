// Which tutorial teaches a game's first, second, ... lesson, its steps, and all cards that the player sees in
// it, if the server deals them. Not every server does.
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
    static CardsList GetCards(FTUEType type);
};

class Rummy51Tutorial {
public:
    static FTUEType GetTutorialType(int lesson);
    static std::vector<TutorialStep> GetContractTutorialSteps(FTUEType type);
    static CardsList GetCards(FTUEType type);
};

}
