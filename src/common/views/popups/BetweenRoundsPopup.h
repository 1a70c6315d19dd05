/*
 * Declares a popup that holds a number of whole seconds and the routine that counts them down.
 */
#pragma once

#include "common/views/popups/PopupBase.h"

namespace engine::ui {
class LabelBase;
}

namespace common::views::popups {

// Counts down to the next round.
class BetweenRoundsPopup final : public PopupBase {
    COMPONENT(BetweenRoundsPopup)

public:
    // The fraction is dropped: 4.9 becomes 4.
    void Init(float timeLeft) { m_timeLeft = int(timeLeft); }
    void Show(PopupManager* manager) override;

private:
    engine::Routine CountDown();

    engine::Ref<engine::ui::LabelBase> m_message_text;
    int m_timeLeft = 0; // seconds
    engine::Routine m_countdown;
};

}
