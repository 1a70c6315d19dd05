#include "cardGames/albums/AlbumSounds.h"
#include "common/popups/ViewManager.h"
#include "rummy/albums/CollectibleDeckOverlay.h"
#include "rummy/popups/RummyOverlaysManager.h"

namespace rummy {

Ref<OverlayBase> RummyOverlaysManager::ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom,
                                                                  int rarityManiaBonus,
                                                                  OverlayClosedDelegate closed)
{
    rarityManiaBonus >= 1 ? AlbumSounds::RarityManiaPackInGame() : AlbumSounds::PackInGame();
    const Ref<OverlayBase> overlay =
        Show<CollectibleDeckOverlay>(false, std::move(closed), rarity, hasCardBoom, rarityManiaBonus);
    PassRayCasting(); // The player's turn has begun.
    if (overlay && ViewManager::Instance()->Aspect43())
        overlay->Object()->SetLocalPosition({0, 110, 0});
    return overlay;
}

}
