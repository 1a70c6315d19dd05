#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Control.h"
#include "engine/ui/Receivers.h"

namespace foundation {

// Disables its button briefly after a click, so that a double tap can't buy or collect twice. It can also
// enlarge the button under the pointer.
class ButtonsOverView : public Component, public ui::HoverReceiver, public ui::ClickReceiver {
    COMPONENT(ButtonsOverView)

public:
    enum class ClickState : int32_t { Enter, Exit, ClickDown, ClickUp };

    // The delay is in seconds of game time. A button that starts with 0 is never disabled.
    void SetClickProtectionDelay(float delayTime);
    bool IsInteractableNow() const { return m_selectable && m_selectable->IsInteractable(); }
    bool Disabled() const { return m_disabled; }

    void HandlePointer(ClickState state);
    void OnPointerClickUp() { HandlePointer(ClickState::ClickUp); }
    void OnPointerEnter(const ui::PointerEventPointer& event) override;
    void OnPointerExit(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

    virtual bool IsProtecting() const { return true; } // false: a click does not disable the button
    virtual void OnProtection(bool) {}                 // true when it begins, false when it has ended

private:
    void Protect();
    Routine EndProtection();
    void Release();

    bool m_disabled = false;
    bool m_enableScaling = false;
    float m_overScaleFactor = 1.02F;
    float m_clickScaleFactor = 0.98F;
    float m_clickProtectionDelay = 1.5F;
    bool m_showAlsoOnUninteractables = false;

    Ref<ui::Control> m_selectable;
    Routine m_protection;
    bool m_duringDelay = false;
    bool m_isOver = false;
};
ENUM_NAMES(ButtonsOverView::ClickState, Enter, Exit, ClickDown, ClickUp)

}
