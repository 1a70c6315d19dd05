#pragma once

#include "engine/ui/Receivers.h"

namespace features::framework {

// Makes an image of the world clickable. A press that becomes a drag moves the camera instead.
class ColliderButton2D final : public Component, public ui::ClickReceiver {
    COMPONENT(ColliderButton2D)

public:
    Event<> OnClick;

    // Replaces all listeners. It takes what Event::Add takes.
    template <class... Listener>
    void SetListener(Listener&&... onClick)
    {
        OnClick.Assign(std::forward<Listener>(onClick)...);
    }

    void OnPointerClick(const ui::PointerEventPointer&) override { OnClick.Raise(); }
};

}
