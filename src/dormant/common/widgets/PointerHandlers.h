// Pointer handlers for objects that code builds at run time.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace common {

// Turns a press on its object into an event. The pointer's data is dropped, so subscribers learn
// only that a press happened.
class PointerDownHandler final : public Component, public ui::PressReceiver {
    COMPONENT(PointerDownHandler)

public:
    Event<> OnPress;

    void OnPointerDown(const ui::PointerEventPointer&) override { OnPress.Raise(); }
};

// Handles release and drag in one component, with an event for each. Code that needs the press as
// well must add a PointerDownHandler.
class PointerUpHandler final : public Component, public ui::ReleaseReceiver, public ui::DragReceiver {
    COMPONENT(PointerUpHandler)

public:
    Event<> OnUp;
    Event<> OnDragEvent; // at every movement

    void OnPointerUp(const ui::PointerEventPointer&) override { OnUp.Raise(); }
    void OnDrag(const ui::PointerEventPointer&) override { OnDragEvent.Raise(); }
};

}
