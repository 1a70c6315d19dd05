#pragma once

#include "engine/core/Event.h"
#include "foundation/ButtonsOverView.h"

namespace common {

// The click protection on nearly every button of the game.
class ButtonsOverViewRummy final : public foundation::ButtonsOverView {
    COMPONENT(ButtonsOverViewRummy)

public:
    // Raised with false when a click has disabled the button, and with true when it is enabled again.
    Event<bool> InteractableAction;

    bool Clickable() const { return m_clickable; }
    void SetClickable(bool clickable) { m_clickable = clickable; } // false: clicks start no protection

protected:
    bool IsProtecting() const override { return m_clickable; }
    void OnProtection(bool begins) override;

private:
    void BackFromBackground() { InteractableAction.Raise(true); }

    bool m_clickable = true;
};

}
