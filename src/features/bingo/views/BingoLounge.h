#pragma once

#include "features/bingo/views/BingoBoosterViews.h"
#include "features/bingo/views/BingoCannonMachine.h"
#include "features/bingo/views/BingoCardGroupView.h"
#include "features/bingo/views/BingoMiniTierBoosterView.h"
#include "features/bingo/views/BingoPrizeViews.h"
#include "features/framework/views/BaseLounge.h"
#include "features/framework/views/IUIFade.h"

namespace features::bingo {

// The bingo screen. The controller plays its sequences on the views that are named here.
class BingoLounge final : public BaseLounge<BaseBingoController> {
    COMPONENT(BingoLounge)

public:
    Ref<IUIFadeView> controls; // everything that the player uses, except the cards
    Ref<BingoCardGroupView> cards;
    Ref<BingoCannonMachine> cannon;
    Ref<BingoMiniTierBoosterGroupView> miniTiers;
    Ref<BingoBoosterProgressBarView> duplicationBar;
    Ref<BingoRequiredTiersView> requiredTiers;
    Ref<BingoPlanCollectionView> planCollection;
    Ref<BingoNavigationOverlay> overlay;
    Ref<BingoBoosterButtonsGroupView> boosterButtons;
    Ref<BoosterDeliveryView> delivery;
    Ref<SceneObject> balls; // the counter, where bought ones land

    Ref<BingoBoosterView> PanelOf(std::string_view booster) const;

    // A completed card has to be collected before anything else.
    void ShowWaitingToCollect(bool isWaiting);
    void ShowBoosterSelection(std::string_view booster);
    void HideBoosterSelection(std::string_view booster);

    // --- buttons and clips
    void ExitFeature() { m_controller->ExitFeature(); }
    void OpenInfo() { m_controller->OpenInfo(); }
    void BuyItems() { m_controller->OpenBingoItemPurchasePopup(); }
    void BuyGems() { m_controller->TriggerInsufficientGems(); }
    void CollectPlan() { m_controller->CollectPlan(); }
    void PlaySound(std::string sound) { m_controller->BaseFeature()->PlaySound(sound); }
    void OnDarkLayerClick();

protected:
    void OnDisabled() override;

private:
    void ShowDarkLayer(bool isShown);

    Ref<ui::CanvasGroup> m_darkLayer; // behind the cards
    Ref<SceneObject> m_planPrize;
    Ref<SceneObject> m_closeButton;
    std::vector<Ref<BingoBoosterView>> m_boosterPanels;
};

// Lets the clips of small parts of the screen play its sounds.
class BingoSoundCalls final : public Component {
    COMPONENT(BingoSoundCalls)

public:
    void PlaySound(std::string sound) { Object()->GetAbove<BingoLounge>()->PlaySound(std::move(sound)); }
};

}
