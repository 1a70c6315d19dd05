/*
 * Refuses a tap with a shake and a sound, and ignores further requests until a short pause has
 * passed.
 */
#include "rummy/table/CardSource.h"

#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(CardSource, m_shakeDuration, m_shakeProtectionDuration)

motion::Tween CardSource::Shake(const Ref<SceneObject>& card, std::function<void()> onDone)
{
    constexpr float degrees = 25;
    constexpr int vibrations = 13;
    constexpr float elasticity = 0.9825F;

    if (!CanShake())
        return {};
    // The pause counts from the start of the shake: by default it lasts 0.5 s, and another may
    // begin after 1.25 s.
    m_nextShakeTime = Clock::Now() + m_shakeProtectionDuration;
    RummySoundsController::Instance()->playInvalidAction();
    return motion::PunchTurn(card, degrees, m_shakeDuration, vibrations, elasticity).Then(this, [onDone] {
        if (onDone)
            onDone();
    });
}

}
