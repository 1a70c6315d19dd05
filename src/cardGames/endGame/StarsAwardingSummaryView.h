#pragma once

#include "cardGames/endGame/AwardingSummaryBase.h"

namespace cardGames {

class GoldStarView;
class StarsProgressBar;
struct ModularEndgameAvatars;

// Explains the multiplier: both scores, their gap, and the bar of stars at rest.
class StarsAwardingSummaryTooltipView final : public Component {
    COMPONENT(StarsAwardingSummaryTooltipView)

public:
    void Setup(const StarsDataContainer& starsData, const ModularEndgameAvatars* avatarsData);
    void ResetData();

private:
    Ref<ui::LabelBase> m_winnerPoints;
    Ref<ui::LabelBase> m_winnerIndicator;
    Ref<ui::LabelBase> m_loserPoints;
    Ref<ui::LabelBase> m_loserIndicator;
    Ref<ui::LabelBase> m_pointsGap;
    std::string m_gapLoseFont; // a material
    Ref<StarsProgressBar> m_bar;
};

// The summary of a match at a stars table. The star that was earned is stamped onto the coins.
class StarsAwardingSummaryView final : public AwardingSummaryBase {
    COMPONENT(StarsAwardingSummaryView)

public:
    void Init(const EndGameAwards& awards, const ModularEndgameAvatars* avatarsData);
    void StampStar(bool animate);
    Routine ShowCoinsLimitReached(); // for a few seconds, if the winnings were cut

private:
    void OnFadedIn() override { StampStar(true); }
    void ShowWithoutAnimation() override { StampStar(false); }
    void FlyComets();

    Ref<SceneObject> m_winPanel;
    Ref<GoldStarView> m_winStarMultiplier;
    Ref<SceneObject> m_targetPosition; // of the stamped star
    Ref<GoldStarView> m_loseStarMultiplier;
    Ref<ui::LabelBase> m_matchPayout;
    Ref<ui::LabelBase> m_payoutCaption;
    Ref<SceneObject> m_tooltipButton;
    Ref<StarsAwardingSummaryTooltipView> m_tooltip;
    Ref<SceneObject> m_tooltipOpQuitButton;
    Ref<SceneObject> m_maxCoinsTooltip;

    bool m_won = false;
    bool m_maxCoinsReached = false;
    int64_t m_coinsAmount = 0;
};

}
