// For code that hangs its actions on presses of what it has built at run time.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common::views {

class PointerDownHandler final : public engine::Component, public engine::ui::PressReceiver {
    COMPONENT(PointerDownHandler)

public:
    engine::Event<> OnPress;

    void OnPointerDown(const engine::ui::PointerEventPointer&) override { OnPress.Raise(); }
};

class PointerUpHandler final : public engine::Component,
                               public engine::ui::ReleaseReceiver,
                               public engine::ui::DragReceiver {
    COMPONENT(PointerUpHandler)

public:
    engine::Event<> OnUp;
    engine::Event<> OnDragEvent; // at every movement

    void OnPointerUp(const engine::ui::PointerEventPointer&) override { OnUp.Raise(); }
    void OnDrag(const engine::ui::PointerEventPointer&) override { OnDragEvent.Raise(); }
};

}
