/*
 * Blinks two images and switches a third on and off. Each blinking image has an endless coroutine
 * that runs until its stop method ends it, and both share FadeTo and Stop.
 */
#include "rummy/table/rummy51/Rummy51Hints.h"

#include "rummy/services/RummySoundsController.h"

namespace rummy {

namespace {

constexpr double pauseBetweenCycles = 3;
constexpr double discardHelpDelay = 0.5;

motion::TweenPlan FadeTo(const Ref<ui::Image>& image, float alpha, double seconds)
{
    // A fade still running would fight the new one over the alpha.
    motion::StopAllOf(image.Get());
    return motion::Fade(image, alpha, seconds).Ease(motion::Ease::InOutSine);
}

void Stop(Routine& blinking, const Ref<ui::Image>& image)
{
    if (!blinking.IsRunning())
        return;
    // The loop has to end first, or its next fade would undo this one.
    blinking.Stop();
    FadeTo(image, 0, 0.3);
}

}

REGISTER_COMPONENT(Rummy51Hints, m_blinkImage, m_discardBlinkImage, m_overDiscardImage)

void Rummy51Hints::StartDeckBlinkTimer()
{
    StopDeckBlink();
    m_deckBlink = BlinkDeck();
}

void Rummy51Hints::StopDeckBlink()
{
    Stop(m_deckBlink, m_blinkImage);
}

Routine Rummy51Hints::BlinkDeck()
{
    for (;;) {
        // Waiting first means that a draw within 3 s sees no light. Three blinks of 1 s follow, so
        // a cycle takes 6 s.
        co_await Seconds(pauseBetweenCycles);
        for (int blink = 0; blink < 3; ++blink) {
            co_await FadeTo(m_blinkImage, 1, 0.5);
            RummySoundsController::Instance()->playDeckBlink();
            co_await FadeTo(m_blinkImage, 0, 0.5);
        }
    }
}

void Rummy51Hints::PlayDiscardHelpAnimation()
{
    if (!m_discardHelpRoutine.IsRunning())
        m_discardHelpRoutine = BlinkDiscardBox();
}

void Rummy51Hints::StopDiscardHelpAnimation()
{
    Stop(m_discardHelpRoutine, m_discardBlinkImage);
}

Routine Rummy51Hints::BlinkDiscardBox()
{
    co_await Seconds(discardHelpDelay);
    for (;;) {
        // Two blinks of 2 s and the pause make a cycle of 7 s.
        for (int blink = 0; blink < 2; ++blink) {
            co_await FadeTo(m_discardBlinkImage, 1, 1);
            co_await FadeTo(m_discardBlinkImage, 0, 1);
        }
        co_await Seconds(pauseBetweenCycles);
    }
}

void Rummy51Hints::ShowOverDiscard(bool show)
{
    m_overDiscardImage->SetActive(show);
}

}
