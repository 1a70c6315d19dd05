/*
 * Shows tooltips one at a time and holds the end game animator at speed 0 while one is open. Init
 * must run first, as it supplies that animator. Closing advances the step and restarts the
 * animator shortly afterwards.
 */
#include "cardGames/endGame/StarsEndGameFTUE.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"

namespace cardGames {

REGISTER_COMPONENT(StarsEndGameFTUE, m_steps, m_tapToContinueObject, m_autoClose, m_tooltipTimes,
                   CloseToolTip)

void StarsEndGameFTUE::Init(const Ref<ModularEndGameOverlay>& endGameOverlay)
{
    m_endGameAnimator = endGameOverlay->animator;
    endGameOverlay->DisableSkipButton();
}

void StarsEndGameFTUE::OpenToolTip(int overrideStep)
{
    if (overrideStep != NextStep)
        m_currentStep = overrideStep;
    if (size_t(m_currentStep) >= m_steps.size())
        return;
    m_isOpen = true;
    m_steps[size_t(m_currentStep)]->Object()->SetActive(true);
    m_endGameAnimator->SetSpeed(0);
    AwaitReading();
}

Routine StarsEndGameFTUE::AwaitReading()
{
    if (m_autoClose) {
        co_await Seconds(m_tooltipTimes.at(size_t(m_currentStep)));
        CloseToolTip();
    } else {
        // Taps are not accepted during the first 0.8 seconds, so an early one cannot close the
        // tooltip unread.
        co_await RealSeconds(0.8);
        m_tapToContinueObject->SetTakesInput(true);
        motion::Fade(m_tapToContinueObject, 1, 0.2);
    }
}

void StarsEndGameFTUE::CloseToolTip()
{
    // A second call finds the flag cleared and returns, so one tooltip cannot advance the step
    // twice.
    if (!std::exchange(m_isOpen, false))
        return;
    m_tapToContinueObject->SetTakesInput(false);
    motion::Fade(m_tapToContinueObject, 0, 0.075);
    m_steps[size_t(m_currentStep++)]->Play("Close");
    Resume();
}

Routine StarsEndGameFTUE::Resume()
{
    co_await RealSeconds(0.2);
    if (m_endGameAnimator)
        m_endGameAnimator->SetSpeed(1);
    // The step was already advanced by CloseToolTip, so this holds after the last tooltip.
    if (size_t(m_currentStep) >= m_steps.size())
        HideThis();
}

}
