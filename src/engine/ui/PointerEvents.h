// Components with which templates connect pointer events to operations, on objects that are not controls:
// <HoverEvents enter="TileView.OnPointerEnter" exit="TileView.OnPointerExit"/>. Each makes its object a
// receiver of only that kind of event.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace engine::ui {

class PressEvents final : public Component, public PressReceiver, public ReleaseReceiver {
    COMPONENT(PressEvents)

public:
    Event<> OnDown;
    Event<> OnUp;

    void OnPointerDown(const PointerEventPointer&) override { OnDown.Raise(); }
    void OnPointerUp(const PointerEventPointer&) override { OnUp.Raise(); }
};

class ClickEvents final : public Component, public ClickReceiver {
    COMPONENT(ClickEvents)

public:
    Event<> OnClick;

    void OnPointerClick(const PointerEventPointer&) override { OnClick.Raise(); }
};

class DragEvents final : public Component, public DragReceiver {
    COMPONENT(DragEvents)

public:
    Event<> OnBegin;
    Event<> OnMove;
    Event<> OnEnd;

    void OnBeginDrag(const PointerEventPointer&) override { OnBegin.Raise(); }
    void OnDrag(const PointerEventPointer&) override { OnMove.Raise(); }
    void OnEndDrag(const PointerEventPointer&) override { OnEnd.Raise(); }
};

class HoverEvents final : public Component, public HoverReceiver {
    COMPONENT(HoverEvents)

public:
    Event<> OnEnter;
    Event<> OnExit;

    void OnPointerEnter(const PointerEventPointer&) override { OnEnter.Raise(); }
    void OnPointerExit(const PointerEventPointer&) override { OnExit.Raise(); }
};

}
