#include "rummy/tutorial/Tutorials.h"

#include "rummy/tutorial/GinFTUERulesController.h"
#include "rummy/tutorial/PassTutorialOverlay.h"
#include "rummy/tutorial/TutorialController.h"

namespace rummy {

REGISTER_COMPONENT(Tutorials)

Ref<MatchTutorial> Tutorials::StartFor(GameType game, int lesson)
{
    return TutorialController::StartFor(game, lesson);
}

bool Tutorials::AreLessonsWanted(const RummyTable& table) const
{
    return TutorialController::AreLessonsWanted(table);
}

void Tutorials::ExplainPassing()
{
    PassTutorialOverlay::Present();
}

void Tutorials::OnNextRoundDealt()
{
    if (const auto tips = GinFTUERulesController::Instance())
        tips->SecondRound();
}

void Tutorials::OnLastRoundEnded()
{
    if (const auto tips = GinFTUERulesController::Instance())
        tips->MaxRounds();
}

}
