#pragma once

#include "cardGames/endGame/AwardingSummaryBase.h"

namespace cardGames {

class FlexibleCoinsCometOrigin;

// The summary of a match at a table without stars: coins, experience, and what the points were worth.
class AwardingSummaryView : public AwardingSummaryBase {
    COMPONENT(AwardingSummaryView)

public:
    virtual void Init(const EndGameAwards& awards, const std::string& tooltipText);
    void OpenC4pTooltip();
    void OverrideC4pIcon(SpritePointer altIcon) { m_c4pOrigin->SetSprite(std::move(altIcon)); }

protected:
    void OnFadedIn() override;
    virtual std::string PrefixOfWinnings() const { return {}; } // in the tooltip

    bool m_won = false;
    Ref<ui::LabelBase> m_c4pPayout;
    std::optional<int64_t> m_c4pAmount; // negative for the loser

private:
    void InitC4pTooltip(const SideBetContainer& sideBet, EndAs endedAs);
    void ShowVariantPanel(const EndGameAwards& awards);
    Routine TakeLostCoins();

    bool m_alwaysShowGameSummary = false;
    Ref<FlexibleCoinsCometOrigin> m_matchPayout;
    Ref<SceneObject> m_c4pSubPanel;
    Ref<ui::Image> m_c4pOrigin;
    Ref<SceneObject> m_c4pTooltip;
    Ref<SceneObject> m_normalTooltipTexts;
    Ref<ui::LabelBase> m_tooltipPointsGap;
    Ref<ui::LabelBase> m_tooltipFactor;
    Ref<ui::LabelBase> m_tooltipTotal;
    Ref<SceneObject> m_maxReachedTooltipTexts;
    Ref<ui::LabelBase> m_tooltipMaxTotal;
    Ref<SceneObject> m_genericTooltipButton;
    Ref<ui::LabelBase> m_genericTooltipText;
    Ref<SceneObject> m_variantsPanelsHolder; // optional; one child for each variant
    float m_altTooltipHeight = 190;
    float m_initialLoseC4pDelay = 0.15F;

    int64_t m_coinsAmount = 0;
};

}
