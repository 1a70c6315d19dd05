#pragma once

#include "features/framework/content/IMSFeaturesController.h"

namespace features::framework {

// Opens the offers of the kind "FBB", for a host that has a popup for them.
struct FBBOffers {
    static void OpenFBBPopup(int planId, const std::function<void(IMSFeaturesController::PlanPointer)>& show);
};

}
