/*
 * Runs the phase that shows the points gap on the bar. SetData must come before Play, which starts
 * the Run routine. A win waits for the fill and for a guide tooltip to be closed, while a loss
 * just holds its finished bar for a fixed time. Both the end of Run and Skip go through EndPhase,
 * which hides the view and starts the next phase.
 */
#include "cardGames/endGame/StarsSummaryView.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/StarsEndGameFTUE.h"
#include "cardGames/endGame/StarsProgressBar.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

REGISTER_COMPONENT(StarsSummaryView, m_starsProgressBar, m_playersPoints, m_opponentsPoints, m_pointsGap,
                   m_goldStarsComet, m_cometOrigin, m_cometTarget, m_progressFillDelay, m_segmentFillTime,
                   m_postFillDelayTime, m_winEndDelay, m_totalLosePhaseTime, m_summaryFade)

void StarsSummaryView::SetData(bool playerWon, const StarsDataContainer& starsData)
{
    m_playerWon = playerWon;
    // Without this reset a second run would find the flag still set and not wait for its bar.
    m_isFilled = false;
    m_starsProgressBar->Init(playerWon, starsData.thresholds, starsData.multipliers, starsData.pointsGap,
                             true);
    m_playersPoints->SetText(std::to_string(starsData.playersPoints));
    m_opponentsPoints->SetText(std::to_string(starsData.opponentsPoints));
    m_pointsGap->SetText(std::to_string(starsData.pointsGap));
}

void StarsSummaryView::Play()
{
    Object()->SetActive(true);
    motion::Fade(Object(), 1, 0.2).From(0.F);
    // The routine is kept so that Skip can stop it.
    m_run = Run();
}

Routine StarsSummaryView::Run()
{
    if (m_playerWon) {
        // The fill reports its end through a callback, which sets the flag that the wait below
        // polls.
        m_starsProgressBar->Fill(m_segmentFillTime, m_progressFillDelay, [this] { m_isFilled = true; });
        FlyGoldStarsComet();
        const auto isFilled = [this] { return m_isFilled; };
        co_await Until(isFilled);
        co_await Seconds(m_postFillDelayTime);

        const Ref<StarsEndGameFTUE> guide = Object()->GetAbove<ModularEndGameOverlay>()->segFtueOverlay;
        if (guide)
            guide->OpenToolTip(StarsEndGameFTUE::BarStep);
        // With no guide the condition holds at once, so the phase goes on without a stop.
        const auto isRead = [guide] { return !guide || !guide->IsTooltipOpen(); };
        co_await Until(isRead);
        co_await Seconds(m_winEndDelay);
    } else {
        co_await Seconds(m_totalLosePhaseTime);
    }
    // The fade is awaited because EndPhase deactivates the object, which would cut it short.
    co_await motion::Fade(Object(), 0, m_summaryFade);
    EndPhase();
}

void StarsSummaryView::FlyGoldStarsComet()
{
    CardGamesSoundsController::Instance()->EndGameStarsComet();
    m_starsComet = CometOverlay::Open({}, false, false);
    m_starsComet->FlyComets({.cometPrefab = m_goldStarsComet,
                             .numObjects = 5,
                             .startObject = m_cometOrigin,
                             .targetObject = m_cometTarget,
                             .pathPoints = {{-0.3F, 0.22F}},
                             .initialDelay = 0.15F,
                             .betweenItemsDelay = 0.15F,
                             .flightTime = 0.55F,
                             .cometScaleFactor = 2,
                             .cometScaleTiming = 0.3F,
                             .cometScaleDelay = 0.3F});
}

void StarsSummaryView::Skip()
{
    // Run has to stop first: left alive, it would reach EndPhase itself and start another phase on
    // top of the one started here.
    m_run.Stop();
    m_starsProgressBar->fillSequence.Stop();
    // A loss opens no comet overlay, so the reference may be empty.
    if (m_starsComet)
        m_starsComet->HideThis();
    EndPhase();
}

void StarsSummaryView::EndPhase()
{
    Object()->SetActive(false);
    EndGameController::Instance()->PlayNextPhase();
}

}
