#pragma once

namespace common {

// Marks where toasts appear in a scene that needs their usual position for something else.
class ToastPlace final : public Component, public SingleInstance<ToastPlace> {
    COMPONENT(ToastPlace)
};

}
