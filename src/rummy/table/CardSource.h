#pragma once

#include "rummy/table/TableFollower.h"

namespace rummy {

// What the stock and the discard pile have in common. The table's animation view hands them their taps.
class CardSource : public TableFollower {
    COMPONENT(CardSource)

public:
    // Whether the player may take a card from here now.
    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool value) { m_interactable = value; }
    void RematchRefresh() { FollowLiveTable(); }

protected:
    // Plays the refusal on a card, unless one was played a moment ago. Returns the tween, which may be idle.
    motion::Tween Shake(const Ref<SceneObject>& card, std::function<void()> onDone = {});
    bool CanShake() const { return Clock::Now() >= m_nextShakeTime; }

    bool m_interactable = false;

private:
    float m_shakeDuration = 0.5F;
    float m_shakeProtectionDuration = 1.25F;
    double m_nextShakeTime = 0;
};

}
