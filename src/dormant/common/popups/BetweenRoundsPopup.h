/*
 * Keeps the seconds left and the running coroutine as members, so that the count outlasts a call
 * of Show.
 */
#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Counts down to the next round.
class BetweenRoundsPopup final : public PopupBase {
    COMPONENT(BetweenRoundsPopup)

public:
    // Call it before Show, which starts the count. The cast drops the fraction: 9.8 counts from 9.
    void Init(float timeLeft) { m_timeLeft = int(timeLeft); }
    void Show(PopupManager* manager) override;

private:
    Routine CountDown();

    Ref<ui::LabelBase> m_messageText;
    int m_timeLeft = 0; // seconds
    Routine m_countdown;
};

}
