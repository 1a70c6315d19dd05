#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// Is on or off, and changes with each click.
class Toggle : public Control, public ClickReceiver {
    COMPONENT(Toggle)

public:
    Event<bool> OnValueChanged;

    bool IsOn() const { return m_on; }
    void SetOn(bool on); // raises the event if it changes
    void SetSilently(bool on);

    void OnPointerClick(const PointerEventPointer& event) override;

private:
    render::SpritePointer SpriteFor(ControlState state) const override;

    bool m_on = false;
    // While it is on these stand in for the sprites of the control.
    render::SpritePointer m_onSprite;
    render::SpritePointer m_onDisabled;
};

}
