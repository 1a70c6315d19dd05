#include "common/popups/ViewManager.h"
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

Ref<OverlayBase> RummyOverlaysManager::ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom,
                                                                  int rarityManiaBonus,
                                                                  OverlayClosedDelegate closed)
{
    const auto sounds = RummySoundsController::Instance();
    rarityManiaBonus >= 1 ? sounds->RarityManiaPackInGame() : sounds->PackInGame();
    const Ref<OverlayBase> overlay =
        ShowByName("CollectibleDeckOverlay", false, std::move(closed), rarity, hasCardBoom, rarityManiaBonus);
    if (overlay && ViewManager::Instance()->Aspect43())
        overlay->Object()->SetLocalPosition({0, 110, 0});
    return overlay;
}

}
