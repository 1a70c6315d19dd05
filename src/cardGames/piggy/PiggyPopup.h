#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"
#include "engine/ui/Label.h"
#include "foundation/BalanceHold.h"

namespace engine::ui {
class Button;
}
namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

class PiggyCountdown;

// Shows the player's piggy bank and sells it. What breaks out of it flies to the coin box.
class PiggyPopup final : public PopupBase {
    COMPONENT(PiggyPopup)

public:
    static constexpr bool hasLargeAssets = true;

    void Show(PopupManager* manager) override;
    void Close() override;
    void OnClose() override;
    void OnPurchase();
    void ShowInfo();

    // The clip calls these.
    void PlaySignSwooshInSFX();
    void PlayBreakSequenceSFX();
    void TimelinePiggyShowRewardsAfterAnimation();
    void FlyCoinsComet();

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    using ScreenMusic = CardGamesSoundsController::ScreenMusic;

    void Refresh();
    void ShowOffer();
    void ShowFill();
    void ShowBoost();
    void PlayBreakAnimation(const GoodsPointer& goods);
    void AllowQuit(bool allow);

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_closeButton;
    Ref<ui::Button> m_breakButton;
    Ref<ui::LabelBase> m_breakButtonText;
    Ref<SceneObject> m_infoButton;
    Ref<PiggyCountdown> m_timer;
    Ref<SceneObject> m_coinsTrailOrigin;

    // --- how full it is
    Ref<SceneObject> m_fill;
    Ref<ui::Image> m_fillBar;

    // --- the faces, of which one is shown
    Ref<SceneObject> m_sleeping;
    Ref<SceneObject> m_offer;
    Ref<SceneObject> m_boost;

    // --- the offer
    Ref<SceneObject> m_titleFull;
    Ref<SceneObject> m_titleLastChance;
    Ref<SceneObject> m_titleAccumulating;
    Ref<GoodsListPanelsView> m_goodsActive;

    // --- the offer during a boost
    Ref<ui::LabelBase> m_bonusAmount;
    Ref<ui::LabelBase> m_savedText;
    Ref<ui::LabelBase> m_offerTimer;
    Ref<GoodsListPanelsView> m_goodsBoost;
    Routine m_boostTimer;

    Ref<GoodsListPanelsView> m_goodsPurchase;
    GoodsPointer m_bought;  // null until the bank breaks
    BalanceHold m_credited; // until it flies
    bool m_isBuying = false;
    ScreenMusic m_music;
};

}
