/*
 * Declares a skippable phase that is given its data first and then played; its timings can be set
 * on the component, and a routine carries it from the fade in to the next phase.
 */
#pragma once

#include "cardGames/endGame/EndGameController.h"

namespace cardGames {

class CometOverlay;
class StarsProgressBar;

// The phase in which the points gap of a stars match fills the bar and lights the stars.
class StarsSummaryView final : public Component, public ISkippablePhase {
    COMPONENT(StarsSummaryView)

public:
    void SetData(bool playerWon, const StarsDataContainer& starsData);
    void Play() override;
    void Skip() override;

private:
    Routine Run();
    void FlyGoldStarsComet();
    void EndPhase();

    Ref<StarsProgressBar> m_starsProgressBar;
    Ref<ui::LabelBase> m_playersPoints;
    Ref<ui::LabelBase> m_opponentsPoints;
    Ref<ui::LabelBase> m_pointsGap;
    TemplatePointer m_goldStarsComet;
    Ref<SceneObject> m_cometOrigin;
    Ref<SceneObject> m_cometTarget;

    // In seconds.
    float m_progressFillDelay = 0.7F;
    float m_segmentFillTime = 1.1F;
    float m_postFillDelayTime = 2.5F;
    // Counted from the moment the guide tooltip is closed, or straight after the delay above if
    // there is none.
    float m_winEndDelay = 0.45F;
    float m_totalLosePhaseTime = 3;
    float m_summaryFade = 0.15F;

    Routine m_run;
    Ref<CometOverlay> m_starsComet;
    bool m_playerWon = false;
    // Set by the bar when its fill ends; Run waits for it on a win.
    bool m_isFilled = false;
};

}
