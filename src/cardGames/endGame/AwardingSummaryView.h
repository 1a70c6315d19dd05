#pragma once

#include "cardGames/endGame/AwardingSummaryBase.h"

namespace cardGames {

class FlexibleCoinsCometOrigin;

// The summary of a match at a table without stars: coins, experience, and what the points were worth.
class AwardingSummaryView final : public AwardingSummaryBase {
    COMPONENT(AwardingSummaryView)

public:
    void Init(const EndGameAwards& awards, const std::string& tooltipText);
    void OpenC4pTooltip();
    void OverrideC4pIcon(SpritePointer altIcon) { m_c4pOrigin->SetSprite(std::move(altIcon)); }

private:
    void InitC4pTooltip(const SideBetContainer& sideBet, EndAs endedAs);
    void OnFadedIn() override;
    Routine TakeLostCoins();

    bool m_alwaysShowGameSummary = false;
    Ref<FlexibleCoinsCometOrigin> m_matchPayout;
    Ref<SceneObject> m_c4pSubPanel;
    Ref<ui::Image> m_c4pOrigin;
    Ref<ui::LabelBase> m_c4pPayout;
    Ref<SceneObject> m_c4pTooltip;
    Ref<SceneObject> m_normalTooltipTexts;
    Ref<ui::LabelBase> m_tooltipPointsGap;
    Ref<ui::LabelBase> m_tooltipFactor;
    Ref<ui::LabelBase> m_tooltipTotal;
    Ref<SceneObject> m_maxReachedTooltipTexts;
    Ref<ui::LabelBase> m_tooltipMaxTotal;
    Ref<SceneObject> m_genericTooltipButton;
    Ref<ui::LabelBase> m_genericTooltipText;
    float m_altTooltipHeight = 190;
    float m_initialLoseC4pDelay = 0.15F;

    bool m_won = false;
    int64_t m_coinsAmount = 0;
    std::optional<int64_t> m_c4pAmount; // negative for the loser
};

}
