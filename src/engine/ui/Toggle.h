#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// An on/off control that switches with each click.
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
    // These replace the control's sprites while it is on.
    render::SpritePointer m_onSprite;
    render::SpritePointer m_onDisabled;
};

}
