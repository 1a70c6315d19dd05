#pragma once

#include "features/battlePass/views/BattlePassPart.h"

namespace features::battlePass {

// Sells the season's pass. The templates of the three offers have different parts: the prizes that the
// reached steps would bring, and the prize that the player has just collected.
class BattlePassOfferPopup final : public BaseLounge<BattlePassController> {
    COMPONENT(BattlePassOfferPopup)

public:
    void OnClose() { m_controller->CloseOffer(); }
    void OnBuy() { m_controller->PurchasePass(); }

protected:
    void OnLoungeFinished() override;

private:
    Ref<ui::LabelBase> m_buttonText;
    TemplatePointer m_lockedHolder;

    // Each of these may be missing.
    Ref<ui::LabelBase> m_stepCountText;
    Ref<SceneObject> m_freeRewardContainer;
    Ref<SceneObject> m_passRewardsContainer;
};

// Gives the player what a season has left: first a chest, and then what is in it.
class PassEndedPopup final : public BaseLounge<BattlePassController> {
    COMPONENT(PassEndedPopup)

public:
    void ShowLogo(const SpritePointer& logo); // of the ended season
    void OnClick();

protected:
    void OnLoungeFinished() override;

private:
    Ref<motion::Animator> m_animator;
    Ref<ui::Image> m_logoImage;
    Ref<SceneObject> m_passRewardsContainer;
    Ref<SceneObject> m_chest;
    Ref<ui::LabelBase> m_coinsText;
    engine::sound::ClipPointer m_chestDrop;
    engine::sound::ClipPointer m_chestOpen;
};

}
