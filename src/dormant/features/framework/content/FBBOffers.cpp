/*
 * Looks up an FBB plan by its id and hands it to the caller's function, which does the showing.
 */
#include "dormant/features/framework/content/FBBOffers.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

void FBBOffers::OpenFBBPopup(int planId, const std::function<void(IMSFeaturesController::PlanPointer)>& show)
{
    const auto features = IMSFeaturesController::Instance();
    // A missing controller and an unknown plan both give null and share one error.
    const auto plan =
        features ? features->GetFeatureModel(FeatureBaseModel::featureTypeFbb, planId) : nullptr;
    if (plan)
        show(plan);
    else
        TollgroveLogger::Error("Can't open feature FBB - can't find feature plan id");
}

}
