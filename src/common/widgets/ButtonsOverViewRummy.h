#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Control.h"
#include "engine/ui/Receivers.h"

namespace common {

// A component on nearly every button of the game. It disables the button briefly after a click, so that a
// double tap can't buy or collect twice. It can also enlarge the button under the pointer.
class ButtonsOverViewRummy final : public Component, public ui::HoverReceiver, public ui::ClickReceiver {
    COMPONENT(ButtonsOverViewRummy)

public:
    enum class Click_State : int32_t { Enter, Exit, ClickDown, ClickUp };

    // Raised with false when a click has disabled the button, and with true when it is enabled again.
    Event<bool> InteractableAction;

    // The delay is in seconds of game time. A button that starts with 0 is never disabled.
    void SetClickProtectionDelay(float delayTime);
    bool IsInteractableNow() const { return m_selectable && m_selectable->IsInteractable(); }
    bool Clickable() const { return m_clickable; }
    void SetClickable(bool clickable) { m_clickable = clickable; } // false: clicks start no protection
    bool Disabled() const { return disabled; }
    void SetDisabled(bool isDisabled) { disabled = isDisabled; } // neither grows nor shrinks

    void HandlePointer(Click_State state);
    void OnPointerClickUp() { HandlePointer(Click_State::ClickUp); }
    void OnPointerEnter(const ui::PointerEventPointer& event) override;
    void OnPointerExit(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

private:
    void Protect();
    Routine EndProtection();
    void Release();
    void BackFromBackground();

    bool disabled = false;
    bool m_enable_scaling = false;
    float m_over_scale_factor = 1.02F;
    float m_click_scale_factor = 0.98F;
    float m_clickProtectionDelay = 1.5F;
    bool showAlsoOnUninteractables = false;

    Ref<ui::Control> m_selectable;
    Routine m_protection;
    bool m_duringDelay = false;
    bool m_clickable = true;
    bool isOver = false;
};
ENUM_NAMES(ButtonsOverViewRummy::Click_State, Enter, Exit, ClickDown, ClickUp)

}
