#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Control.h"
#include "engine/ui/Receivers.h"

namespace common {

// What nearly every button of the game has beside it: after a click it is out of use for a moment, so
// that one tap can't buy or collect twice. It can grow under the pointer as well.
class ButtonsOverViewRummy final : public Component, public ui::HoverReceiver, public ui::ClickReceiver {
    COMPONENT(ButtonsOverViewRummy)

public:
    enum class Click_State : int32_t { Enter, Exit, ClickDown, ClickUp };

    // False when a click has put the button out of use, true when it is back.
    Event<bool> InteractableAction;

    // Seconds of game time. A button that begins with 0 is never put out of use.
    void SetClickProtectionDelay(float delayTime);
    bool IsInteractableNow() const { return m_selectable && m_selectable->IsInteractable(); }
    bool Clickable() const { return m_clickable; }
    void SetClickable(bool clickable) { m_clickable = clickable; } // false: clicks begin no protection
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
