/*
 * Feeds the features of the marketing controller to the feature framework, both after each parse
 * and when another player signs in.
 */
#include "rummy/featureHost/RummyIMSFeatureController.h"

#include "cardGames/lobby/LobbyLife.h"
#include "common/marketing/IMSController.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSFeatureController)

void RummyIMSFeatureController::OnFirstFrame()
{
    IMSController::Instance()->OnParseFeaturesData.Add(this, &RummyIMSFeatureController::TakeFeatures);
    LobbyLife::PlayerChanged.Add(this, &RummyIMSFeatureController::TakeThoseOfAnotherPlayer);
}

// The login has brought their plans already.
void RummyIMSFeatureController::TakeThoseOfAnotherPlayer()
{
    // Drops the plans of the previous player first, so that none of them outlives the change.
    ClearFeatures();
    TakeFeatures();
}

void RummyIMSFeatureController::TakeFeatures()
{
    ParseFeaturesData(IMSController::Instance()->Features());
}

}
