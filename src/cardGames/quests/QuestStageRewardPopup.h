#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/popups/PopupBase.h"
#include "foundation/BalanceHold.h"

namespace cardGames {

class QuestPrizeView;

// Shows the prize of a stage that the player has just collected. A tap lets its coins fly to the header. The
// last prize of a quest says that the player has finished it.
class QuestStageRewardPopup final : public PopupBase {
    COMPONENT(QuestStageRewardPopup)

public:
    void Init(GoodsPointer main, GoodsPointer secondary, BalanceHold won, bool endsQuest);
    void Show(PopupManager* manager) override;
    void OnContinue();
    void OnBack() override { OnContinue(); }
    void PlayIntroSounds();

private:
    GoodsPointer m_main = std::make_shared<IMSGoodsList>();
    GoodsPointer m_secondary = m_main;
    BalanceHold m_won;
    Ref<QuestPrizeView> m_prize;
    Ref<ui::LabelBase> m_title;
    std::string m_titleOfLast;
    Ref<SceneObject> m_confetti; // for the last one
    bool m_isTapped = false;
};

}
