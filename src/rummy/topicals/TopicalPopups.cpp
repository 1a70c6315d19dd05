#include "rummy/popups/RummyOverlaysManager.h"

namespace rummy {

Ref<OverlayBase> RummyOverlaysManager::ShowTopicalAwardOverlay(const GoodsPointer& goods,
                                                               int64_t newCoinBalance,
                                                               OverlayClosedDelegate closed)
{
    return ShowByName("TopicalRewardOverlay", false, std::move(closed), goods, newCoinBalance);
}

}
