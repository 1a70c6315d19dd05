// Interfaces for components that receive pointer, selection or key events. An event goes to one object, and
// there to all enabled components with the interface, in their order.
#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/ui/PointerEvent.h"

namespace engine::render {
struct WindowEvent;
}

namespace engine::ui {

// A press goes to the nearest press receiver at or above the object that was hit, or else to the nearest
// click receiver.
class PressReceiver {
public:
    virtual ~PressReceiver() = default;
    virtual void OnPointerDown(const PointerEventPointer& event) = 0;
};

// The release goes to the object that took the press, wherever the pointer is by then.
class ReleaseReceiver {
public:
    virtual ~ReleaseReceiver() = default;
    virtual void OnPointerUp(const PointerEventPointer& event) = 0;
};

// A click follows the release if the nearest click receiver is the object that took the press, and the
// gesture has not become a drag.
class ClickReceiver {
public:
    virtual ~ClickReceiver() = default;
    virtual void OnPointerClick(const PointerEventPointer& event) = 0;
};

// A drag goes to the nearest drag receiver at or above the pressed object that wants it. A receiver that also
// takes presses gets only the drags that begin with one. If another object took the press, it gets its
// release at once. The end of the drag comes after the release.
class DragReceiver {
public:
    virtual ~DragReceiver() = default;
    // Asked as soon as the pointer has moved far enough, and then with each movement until a receiver wants
    // the drag: this one, or else the next above. While nobody wants it, the gesture is a click.
    virtual bool WantsDrag(const PointerEvent&) const { return true; }
    virtual void OnTouched(const PointerEventPointer&) {} // pressed, and may become a drag
    virtual void OnBeginDrag(const PointerEventPointer&) {}
    virtual void OnDrag(const PointerEventPointer& event) = 0;
    virtual void OnEndDrag(const PointerEventPointer&) {}
};

// The object under the pointer and all its ancestors are hovered, so moving onto a child is not an exit. A
// finger enters before it presses, and exits after its click.
class HoverReceiver {
public:
    virtual ~HoverReceiver() = default;
    virtual void OnPointerEnter(const PointerEventPointer&) {}
    virtual void OnPointerExit(const PointerEventPointer&) {}
};

class WheelReceiver {
public:
    virtual ~WheelReceiver() = default;
    virtual void OnWheel(const PointerEventPointer& event) = 0;
};

class SelectionReceiver {
public:
    virtual ~SelectionReceiver() = default;
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
};

// The selected object receives keys and typed text.
class KeyReceiver {
public:
    virtual ~KeyReceiver() = default;
    virtual void OnKey(const render::WindowEvent& event) = 0;
};

// Returns the nearest object, starting with this one and going up, that would receive such events, or null.
template <class... Receivers>
Ref<SceneObject> NearestWith(const Ref<SceneObject>& from)
{
    for (Ref<SceneObject> object = from; object; object = object->Parent())
        for (const auto& component : object->ComponentList())
            if (component->IsRunning() && (dynamic_cast<Receivers*>(component.get()) || ...))
                return object;
    return {};
}

// Calls all receivers that exist at the start, even if the first of them hides the object.
template <class Receiver, class... Args>
void Tell(const Ref<SceneObject>& object, void (Receiver::*operation)(const Args&...), const Args&... args)
{
    if (!object)
        return;
    auto receivers = object->GetAll<Receiver>();
    std::erase_if(receivers, [](const auto& each) { return !each.template As<Component>()->IsRunning(); });
    for (const auto& receiver : receivers)
        if (Receiver* alive = receiver.Get())
            Guarded(&typeid(*alive), "input", [&] { (alive->*operation)(args...); });
}

}
