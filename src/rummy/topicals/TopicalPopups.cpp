/*
 * Opens the overlay for a chest's prize through the manager's general Show, handing on the goods,
 * the held balance and the closing callback.
 */
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/topicals/TopicalRewardOverlay.h"

namespace rummy {

Ref<OverlayBase> RummyOverlaysManager::ShowTopicalAwardOverlay(const GoodsPointer& goods,
                                                               const BalanceHold& won,
                                                               OverlayClosedDelegate closed)
{
    return Show<TopicalRewardOverlay>(false, std::move(closed), goods, won);
}

}
