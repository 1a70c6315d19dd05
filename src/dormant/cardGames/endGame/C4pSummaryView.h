#pragma once

#include "cardGames/endGame/EndGameAwards.h"
#include "foundation/Callback.h"

namespace cardGames {

// Shows what the points were worth as an equation on a panel of its own, and fades out again.
class C4pSummaryView final : public Component {
    COMPONENT(C4pSummaryView)

public:
    // Throws unless the side bet is active.
    void Init(const SideBetContainer& sideBet, EndAs endAs, Callback<> endFadeAction);
    void FadeInEquation();
    void Skip();
    void OverrideC4pIcon(SpritePointer altIcon) { m_c4pIcon->SetSprite(std::move(altIcon)); }

private:
    Routine Run();
    void ShowTotal(int64_t coins);
    void OnC4PSummaryComplete();

    Ref<ui::Image> m_c4pIcon;
    Ref<ui::LabelBase> m_pointsAmountText;
    Ref<ui::LabelBase> m_pointsGapText;
    Ref<ui::LabelBase> m_coinsPerPointText;
    Ref<SceneObject> m_maximumReachedText;
    Ref<SceneObject> m_resultsPanelCG;
    Ref<ui::LabelBase> m_totalCoinsText;

    bool m_won = false;
    int64_t m_totalPayout = 0;
    Routine m_run;
    Callback<> m_endFadeAction;
};

}
