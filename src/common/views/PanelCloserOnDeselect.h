/*
 * Declares a component that remembers whether the pointer is over its panel and treats the loss of
 * selection as the signal to close.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common::views {

// Closes a panel when the player presses anything else.
class PanelCloserOnDeselect final : public engine::Component,
                                    public engine::ui::PressReceiver,
                                    public engine::ui::HoverReceiver,
                                    public engine::ui::SelectionReceiver {
    COMPONENT(PanelCloserOnDeselect)

public:
    engine::Event<> CloseAction; // in place of hiding the panel

    // A press counts as being inside as well, so a deselection that follows it leaves the panel
    // open even if no enter call came first.
    void OnPointerDown(const engine::ui::PointerEventPointer&) override { mouseIsOver = true; }
    void OnPointerEnter(const engine::ui::PointerEventPointer&) override;
    void OnPointerExit(const engine::ui::PointerEventPointer&) override;
    void OnDeselected() override;

protected:
    void OnEnabled() override;

private:
    bool mouseIsOver = false;
};

}
