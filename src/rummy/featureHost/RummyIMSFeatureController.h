#pragma once

#include "features/framework/content/IMSFeaturesController.h"

namespace rummy {

// Keeps the plans up to date with the marketing data of the signed-in player.
class RummyIMSFeatureController final : public Component, public features::IMSFeaturesController {
    COMPONENT(RummyIMSFeatureController)

protected:
    void OnFirstFrame() override;

private:
    void TakeFeatures();
    void TakeThoseOfAnotherPlayer();
};

}
