#pragma once

#include "features/battlePass/views/BattlePassLadder.h"
#include "features/framework/util/FeatureUtils.h"

namespace features::battlePass {

// Lists what the player has collected with one press: the sum of the coins, and all other goods.
class BattlePassCollectedView final : public BattlePassPart {
    COMPONENT(BattlePassCollectedView)

public:
    // Ends when the player has gone on. The coins and gems fly meanwhile.
    Task<> Show(TollgroveGoodsList prizes, foundation::BalanceHold credited);
    void OnContinue() { Object()->SetActive(false); }

private:
    void OnModelSet() override {}

    Ref<ui::LabelBase> m_coins;
    std::vector<Ref<SceneObject>> m_rows; // for the other goods
};

// The season's screen: the ladder between the heads of its rows and the inn with the vault.
class BattlePassPopupView final : public BaseLounge<BattlePassController> {
    COMPONENT(BattlePassPopupView)

public:
    void OnClose() { m_controller->ClosePopup(); }
    void OnActivate() { m_controller->Activate(); }
    // Offers the pass to a player who has touched what it would open, or says that it is not for sale.
    void OfferPass(const Ref<SceneObject>& touched);
    void OnCollectAll() { m_controller->CollectAll(m_collectAll); }
    // Shows a text beside something that the player has touched, until the next touch or a few seconds have
    // passed.
    void Explain(const Ref<SceneObject>& what, const std::string& text);
    void ExplainCrowns();
    const std::string& Occasion() const { return m_occasion; } // of the feast at the end of the road
    Task<> ShowCollected(TollgroveGoodsList prizes, foundation::BalanceHold credited);

protected:
    void OnLoungeFinished() override;

private:
    void RefreshView();
    Routine ShowExplanation();

    std::string m_occasion;
    Ref<BattlePassCollectedView> m_collected;
    Ref<SceneObject> m_collectAll;
    Ref<SceneObject> m_explanation;
    Ref<ui::LabelBase> m_explanationText;
    Ref<SceneObject> m_crowns;
    std::string m_textOfCrowns;
    Routine m_explaining;
    Ref<ui::Image> m_backgroundImage;
    Ref<ui::Image> m_logoImage;
    Ref<SceneObject> m_activateButton;
    Ref<SceneObject> m_notForSale; // takes the button's place
    std::string m_textWithoutSale;
    Ref<motion::Animator> m_paidLockAnimator;
};

// What waits after the last step: coins for each time that the crowns fill the bar.
class BattlePassFinalStageContainer final : public BattlePassPart {
    COMPONENT(BattlePassFinalStageContainer)

public:
    void UpdateVault(); // The new coins have fallen into the vault.
    void OnActivate() { Object()->GetAbove<BattlePassPopupView>()->OfferPass(m_lock); }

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
