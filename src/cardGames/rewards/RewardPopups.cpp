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
    if (goods->m_mgap && !isRecovery) {
        // The mini game shows what was bought.
        if (IsShownByMiniGame(*goods))
            return;
        LogError("MGAP purchase found but no IMS MGAP popup exists!");
    }
    if (PurchaseWatch::IsOn() && !isRecovery)
        return engine::Post(closed);
    Show<GoodsReceivedPopup>(mode, closed, credited, goods, isRecovery, title);
}

// Only a purchase of coins raises the marketing event that opens the offer.
bool CardGamesPopupManager::IsShownByMiniGame(const IMSGoodsList& goods) const
{
    const auto marketing = IMSController::Instance();
    return goods.m_mgap && goods.CoinsValue() > 0 && marketing &&
           marketing->FindIZoneByTemplateId(IMSController::IMS_MGAP_TEMPLATE);
}

// --- overlays

Ref<CometOverlay> OverlaysManager::ShowCometOverlay(OverlayClosedDelegate closed, bool showgems, bool showBox,
                                                    Vector2 gemBoxOffset)
{
    const auto overlay = Show<CometOverlay>(true, std::move(closed));
    if (overlay && showBox && showgems)
        overlay->ShowGemBox(gemBoxOffset);
    else if (showBox)
        FixCoinBoxDepth(true);
    return overlay;
}

void OverlaysManager::FlyStandardCoinsComet(const Ref<SceneObject>& startPoint, BalanceHold credited,
                                            std::function<void()> onCometsFlightDone)
{
    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    flight.start_object = startPoint;
    flight.held = credited.TakeAll();
    flight.path_points = {{0.6F, 0.3F}};
    flight.CometsFlightDone = std::move(onCometsFlightDone);
    if (flight.target_object)
        ShowCometOverlay()->FlyComets(std::move(flight));
    else if (flight.CometsFlightDone)
        flight.CometsFlightDone();
}

}
