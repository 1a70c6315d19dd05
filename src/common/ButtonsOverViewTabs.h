/*
 * Declares a component that receives hover and click events and, in response to hovering, shows or
 * hides one other object.
 */
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common {

// Shows something over a tab while the pointer is on it.
class ButtonsOverViewTabs final : public engine::Component,
                                  public engine::ui::HoverReceiver,
                                  public engine::ui::ClickReceiver {
    COMPONENT(ButtonsOverViewTabs)

public:
    void OnPointerEnter(const engine::ui::PointerEventPointer& event) override;
    void OnPointerExit(const engine::ui::PointerEventPointer& event) override;
    void OnPointerClick(const engine::ui::PointerEventPointer& event) override;

private:
    // Has to be set before the first hover event, since both hover handlers use it directly.
    engine::Ref<engine::SceneObject> m_over_object;
};

}
