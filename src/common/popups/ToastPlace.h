#pragma once

namespace common {

// Marks where toasts appear in a scene whose usual place for them is taken.
class ToastPlace final : public Component, public SingleInstance<ToastPlace> {
    COMPONENT(ToastPlace)
};

}
