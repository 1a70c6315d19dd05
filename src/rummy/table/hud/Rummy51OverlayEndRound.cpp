/*
 * Passes the clip's events on to the points view on this object or above it, and to the score
 * event, the sounds and the countdown.
 */
#include "rummy/table/hud/Rummy51OverlayEndRound.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"

namespace rummy {

REGISTER_COMPONENT(Rummy51OverlayEndRound, AddHuntBonus, AddGoingOutBonus, UpdateScore,
                   PlayHuntAdditionalSound)

void Rummy51OverlayEndRound::AddBonus(int bonus)
{
    Object()->GetAbove<Rummy51RoundPoints>()->ShowPointsWithBonus(bonus);
    Sounds().playScoreBubbles();
}

void Rummy51OverlayEndRound::UpdateScore()
{
    Ending().OnScoresUpdated.Raise();
    // The countdown may have been started without its panel; this shows what is left of it.
    TableViews::Timers()->ShowCountdownPanel();
}

void Rummy51OverlayEndRound::PlayHuntAdditionalSound()
{
    Sounds().playAdditionalPoints();
}

}
