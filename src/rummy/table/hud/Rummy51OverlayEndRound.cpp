#include "rummy/table/hud/Rummy51OverlayEndRound.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/TableViews.h"

namespace rummy {

REGISTER_COMPONENT(Rummy51OverlayEndRound)

void Rummy51OverlayEndRound::Describe(Members<Rummy51OverlayEndRound>& members)
{
    using View = Rummy51OverlayEndRound;
    members.Operation("AddHuntBonus", &View::AddHuntBonus)
        .Operation("AddGoingOutBonus", &View::AddGoingOutBonus)
        .Operation("UpdateScore", &View::UpdateScore)
        .Operation("PlayHuntAdditionalSound", &View::PlayHuntAdditionalSound);
}

void Rummy51OverlayEndRound::AddBonus(int bonus)
{
    Object()->GetAbove<Rummy51RoundPoints>()->ShowPointsWithBonus(bonus);
    Sounds().PlayScoreBubbles();
}

void Rummy51OverlayEndRound::UpdateScore()
{
    Game().OnScoresUpdated();
    TableViews::Timers()->ShowCountdownPanel();
}

void Rummy51OverlayEndRound::PlayHuntAdditionalSound()
{
    Sounds().PlayAdditionalPoints();
}

}
