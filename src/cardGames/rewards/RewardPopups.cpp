/*
 * Shows what a purchase or reward has credited, in a popup or as coins that fly to the coin box. A
 * purchase goes through a chain of exits before its popup appears, and a recovered one skips them
 * all. The credited hold is handed on to whatever shows the amount, to the popup or to the flight.
 */
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/PurchaseWatch.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "engine/core/Jobs.h"

namespace cardGames {

void CardGamesPopupManager::ShowGoodsReceivedPopup(Mode mode, BalanceHold credited, const Goods& goods,
                                                   bool isRecovery, Closed closed, const Text& title)
{
    if (goods->mgap && !isRecovery) {
        // The mini game shows what was bought.
        if (IsShownByMiniGame(*goods))
            return;
        LogError("MGAP purchase found but no IMS MGAP popup exists!");
    }
    // No popup opens here, but the caller still waits for the closing. It is posted, so it runs
    // later and not inside this call.
    if (PurchaseWatch::IsOn() && !isRecovery)
        return engine::Post(closed);
    Show<GoodsReceivedPopup>(mode, closed, credited, goods, isRecovery, title);
}

// Only a purchase of coins raises the marketing event that opens the offer.
bool CardGamesPopupManager::IsShownByMiniGame(const IMSGoodsList& goods) const
{
    const auto marketing = IMSController::Instance();
    return goods.mgap && goods.CoinsValue() > 0 && marketing &&
           marketing->FindIZoneByTemplateId(IMSController::imsMgapTemplate);
}

// --- overlays

Ref<CometOverlay> OverlaysManager::ShowCometOverlay(OverlayClosedDelegate closed, bool showGems, bool showBox,
                                                    Vector2 gemBoxOffset)
{
    const auto overlay = Show<CometOverlay>(true, std::move(closed));
    // The gem box needs both flags. With showGems alone neither box is touched, and showBox
    // without gems only changes the depth of the coin box.
    if (overlay && showBox && showGems)
        overlay->ShowGemBox(gemBoxOffset);
    else if (showBox)
        FixCoinBoxDepth(true);
    return overlay;
}

void OverlaysManager::FlyStandardCoinsComet(const Ref<SceneObject>& startPoint, BalanceHold credited,
                                            std::function<void()> onCometsFlightDone)
{
    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    flight.startObject = startPoint;
    // From here on the flight owns the hold, so it must be filled before the move into FlyComets.
    flight.held = credited.TakeAll();
    flight.pathPoints = {{0.6F, 0.3F}};
    flight.cometsFlightDone = std::move(onCometsFlightDone);
    // Without a target no overlay is opened. The callback then runs at once, so that a sequence
    // that waits for the comets goes on.
    if (flight.targetObject)
        ShowCometOverlay()->FlyComets(std::move(flight));
    else if (flight.cometsFlightDone)
        flight.cometsFlightDone();
}

}
