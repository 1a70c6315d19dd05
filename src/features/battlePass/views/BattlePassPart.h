#pragma once

#include "engine/motion/Animator.h"
#include "engine/ui/Label.h"
#include "features/battlePass/BattlePassController.h"
#include "features/framework/screen/FeaturePart.h"

namespace features::battlePass {

using BattlePassPart = FeaturePart<BattlePassController>;

// Counts down to the end of the season: whole days, and from 48 hours on the time.
class BattlePassTimerView final : public BattlePassPart {
    COMPONENT(BattlePassTimerView)

private:
    void OnModelSet() override { RefreshView(); }
    void OnEnabled() override { RefreshView(); } // its panel was hidden
    void RefreshView();

    Ref<ui::LabelBase> m_timerText;
    std::string m_prefix; // such as "Opens in "
    Routine m_countdown;
};

// The crowns towards the next step, or towards more coins in the vault.
class BattlePassProgressBar final : public BattlePassPart {
    COMPONENT(BattlePassProgressBar)

private:
    void OnModelSet() override;
    void RefreshView();

    Ref<ui::Image> m_progressFill;
    Ref<ui::LabelBase> m_progressText;
    Ref<SceneObject> m_stageContainer;
    Ref<ui::LabelBase> m_stageText;
    Ref<SceneObject> m_coinImage;
    Ref<ui::LabelBase> m_coinsText;
};

}
