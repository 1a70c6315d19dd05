#pragma once

#include "features/battlePass/views/BattlePassLadder.h"
#include "features/framework/util/FeatureUtils.h"

namespace features::battlePass {

// The season's screen: the ladder between the heads of its rows and the inn with the vault.
class BattlePassPopupView final : public BaseLounge<BattlePassController> {
    COMPONENT(BattlePassPopupView)

public:
    void OnClose() { m_controller->ClosePopup(); }
    void OnActivate() { m_controller->Activate(); }

protected:
    void OnLoungeFinished() override;

private:
    void RefreshView();

    Ref<ui::Image> m_backgroundImage;
    Ref<ui::Image> m_logoImage;
    Ref<SceneObject> m_activateButton;
    Ref<motion::Animator> m_paidLockAnimator;
};

// What waits after the last step: coins for each time that the crowns fill the bar.
class BattlePassFinalStageContainer final : public BattlePassPart {
    COMPONENT(BattlePassFinalStageContainer)

public:
    void UpdateVault(); // The new coins have fallen into the vault.
    void OnActivate() { m_controller->Activate(); }

private:
    void OnModelSet() override;
    void RefreshView();
    void ShowCoins(int64_t from, int64_t to);

    std::vector<Ref<SceneObject>> m_vault; // hidden in a season without one
    Ref<motion::Animator> m_passChestTrail;
    engine::sound::ClipPointer m_clipVaultTrail;
    Ref<SceneObject> m_inProgressContainer;
    Ref<SceneObject> m_inProgressLockedText;
    Ref<ui::LabelBase> m_openingText;
    Ref<SceneObject> m_vaultViewContainer;
    Ref<ui::Image> m_fill;
    Ref<ui::LabelBase> m_collectedText;
    Ref<ui::LabelBase> m_collectToEarnText;
    Ref<SceneObject> m_fillingLockedText; // in place of the text above, for players without the pass
    Ref<SceneObject> m_lock;              // of players without the pass
};

// Leads the player to the first prize. It ends when that is collected, when that fails, and when the player
// presses anything else.
class BattlePassFTUE final : public BattlePassPart {
    COMPONENT(BattlePassFTUE)

public:
    void Show();
    void Leave();
    void TurnFtueOff() { Object()->SetActive(false); }

protected:
    void OnFrame() override;

private:
    void OnModelSet() override {}

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_bubble;
    Ref<BattlePassLadder> m_ladder;
    std::shared_ptr<const PulledUI> m_reward;
};

// Celebrates the bought pass, and then opens the locks of its row.
class PassUnlockedPopup final : public BattlePassPart {
    COMPONENT(PassUnlockedPopup)

public:
    void Show() { Object()->SetActive(true); }
    void PlayUnlockSound() { PlayAudioClip(m_clipPurchase1); }
    void OnAnimationEnded();

private:
    void OnModelSet() override {}

    engine::sound::ClipPointer m_clipPurchase1;
};

}
