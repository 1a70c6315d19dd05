// Plainer forms of two views of the results. A template may use them in place of the shared ones.
#pragma once

#include "cardGames/endGame/AwardingSummaryView.h"
#include "cardGames/endGame/LevelUpSubPopup.h"

namespace rummy {

// A summary with amounts in full and winnings in gold. It knows no tie, and leaves a loss to the coin box.
class RummyAwardingSummaryView final : public AwardingSummaryView {
    COMPONENT(RummyAwardingSummaryView)

public:
    void Init(const EndGameAwards& awards, const std::string& tooltipText) override;

private:
    void OnFadedIn() override;
    std::string PrefixOfWinnings() const override { return "<material=Fira_Bold_Gold> <color=white>"; }
};

// A level-up that draws the table behind itself, and shows its reward without the coin.
class RummyLevelUpSubPopup final : public LevelUpSubPopup {
    COMPONENT(RummyLevelUpSubPopup)

private:
    void OnCreated() override;
    bool ShowsCoinSprite() const override { return false; }

    Ref<ui::Image> m_tableBackground;
    Ref<ui::Image> m_tableIcon;
};

}
