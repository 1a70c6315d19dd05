#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/PlayState.h"

namespace features::bingo {

// Draws one ball, or several.
class BingoDrawBallButtonView final : public BingoLoungeModuleBase {
    COMPONENT(BingoDrawBallButtonView)

public:
    void OnClick();

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;

private:
    int BallsAmount() const { return m_drawsMany ? m_bingo->ActivePlan().multiBallAmount : 1; }
    int ItemCost() const;
    void HandleBuyIcon();

    bool m_drawsMany = false;
    Ref<ui::Label> m_ballsAmountText;
    Ref<ui::Label> m_itemCostText;
    Ref<SceneObject> m_buyIcon; // the player has too few balls
};

// Makes the controls of its canvas group unusable, and shows it, while a draw plays.
class BingoLock final : public BingoLoungeModuleBase {
    COMPONENT(BingoLock)

protected:
    void OnSetModel() override;
};

// The player's balls, and what the last draw or gift has changed. The balls of the guide fly here when it
// ends.
class BingoItemsAmountIndicatorView final : public BingoLoungeModuleBase {
    COMPONENT(BingoItemsAmountIndicatorView)

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;

private:
    int ShownAmount() const;
    void AnimateText();
    Task<> AwardBingoItems();

    Ref<ui::Label> m_amountText;
    Ref<ui::Label> m_diffText;
    Ref<motion::Animator> m_diffAnimator;
    Ref<motion::Animator> m_awardedAnim;
    Ref<ui::Label> m_ftueAwardedAmount;
    int m_lastBalance = 0;
};

class BingoGemBalanceView final : public BingoLoungeModuleBase {
    COMPONENT(BingoGemBalanceView)

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;
};

// Tells how long the season lasts.
class BingoEndTimer final : public BingoLoungeModuleBase {
    COMPONENT(BingoEndTimer)

protected:
    void OnPlanChanged() override;

private:
    Ref<ui::LabelBase> m_timerText;
    Routine m_timerRoutine;
};

}
