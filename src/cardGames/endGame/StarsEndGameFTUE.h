#pragma once

#include "cardGames/popups/OverlayBase.h"

namespace cardGames {

class ModularEndGameOverlay;

// Explains the first stars match that a player wins, in three tooltips. The results wait for each.
class StarsEndGameFTUE final : public OverlayBase {
    COMPONENT(StarsEndGameFTUE)

public:
    enum Step { NextStep = -1, ResultStep, BarStep, PrizeStep };

    void Init(const Ref<ModularEndGameOverlay>& endGameOverlay);
    void OpenToolTip(int overrideStep = NextStep);
    void CloseToolTip();
    bool IsTooltipOpen() const { return m_isOpen; }

private:
    Routine AwaitReading();
    Routine Resume();

    std::vector<Ref<motion::Animator>> m_steps;
    Ref<ui::CanvasGroup> m_tapToContinueObject; // also takes the tap
    bool m_autoClose = true;
    std::vector<float> m_tooltipTimes;

    Ref<motion::Animator> m_endGameAnimator;
    int m_currentStep = 0;
    bool m_isOpen = false;
};

}
