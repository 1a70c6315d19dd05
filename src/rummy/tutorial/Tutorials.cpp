/*
 * Forwards the match's requests to the tutorial that handles each, and keeps no state of its own.
 */
#include "rummy/tutorial/Tutorials.h"

#include "rummy/tutorial/GinFTUERulesController.h"
#include "rummy/tutorial/PassTutorialOverlay.h"
#include "rummy/tutorial/TutorialController.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

REGISTER_COMPONENT(Tutorials)

Ref<MatchTutorial> Tutorials::StartFor(GameType game)
{
    return TutorialController::StartFor(game);
}

bool Tutorials::ArePassingCardsDealt() const
{
    // Asking for Pass covers PassNew as well, since GetCards returns the same cards for both.
    return TutorialController::IsDealt(RummyGinTutorial::GetCards(FTUEType::Pass));
}

void Tutorials::ExplainPassing()
{
    PassTutorialOverlay::Present();
}

void Tutorials::OnNextRoundDealt()
{
    // Without a rules controller the round simply goes on without tips.
    if (const auto tips = GinFTUERulesController::Instance())
        tips->SecondRound();
}

void Tutorials::OnLastRoundEnded()
{
    if (const auto tips = GinFTUERulesController::Instance())
        tips->MaxRounds();
}

}
