/*
 * Turns lobby events into calls of Reset and Open, checking anew before each Open whether the
 * player may use the feature.
 */
#include "cardGames/lobby/FeatureService.h"

#include "cardGames/lobby/LobbyLife.h"

namespace cardGames {

REGISTER_COMPONENT(FeatureService)

void FeatureService::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, [this] {
        // Reset comes first, so that listeners to OnData no longer find the former player's data.
        Reset();
        OnData.Raise();
    });
    LobbyLife::SessionStarted.Add(this, &FeatureService::OpenFromLevel);
    LobbyLife::BackFromMatch.Add(this, &FeatureService::OpenFromLevel);
}

void FeatureService::OpenFromLevel()
{
    if (IsOpenToPlayer())
        Open();
}

}
