#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common {

// Shows something over a tab while the pointer is on it.
class ButtonsOverViewTabs final : public Component, public ui::HoverReceiver, public ui::ClickReceiver {
    COMPONENT(ButtonsOverViewTabs)

public:
    void OnPointerEnter(const ui::PointerEventPointer& event) override;
    void OnPointerExit(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;

private:
    Ref<SceneObject> m_overObject;
};

}
