/*
 * Feeds hover and press events into one flag, m_mouseIsOver, which decides whether losing the
 * selection closes the panel.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common {

// Closes a panel when the player presses anything else.
class PanelCloserOnDeselect final : public Component,
                                    public ui::PressReceiver,
                                    public ui::HoverReceiver,
                                    public ui::SelectionReceiver {
    COMPONENT(PanelCloserOnDeselect)

public:
    Event<> CloseAction; // in place of hiding the panel

    // A press marks the pointer as inside even if no enter event came before it, so a deselection
    // that follows leaves the panel open.
    void OnPointerDown(const ui::PointerEventPointer&) override { m_mouseIsOver = true; }
    void OnPointerEnter(const ui::PointerEventPointer&) override;
    void OnPointerExit(const ui::PointerEventPointer&) override;
    void OnDeselected() override;

protected:
    void OnEnabled() override;

private:
    bool m_mouseIsOver = false;
};

}
