#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"
#include "engine/ui/Slider.h"

namespace engine::ui {

// Raises events when the player's drag on the slider of the same object changes direction, and when it ends.
class SliderValueChangingEventPropagator final : public Component,
                                                 public DragReceiver,
                                                 public ReleaseReceiver {
    COMPONENT(SliderValueChangingEventPropagator)

public:
    Event<> OnSliderValueIncreased;
    Event<> OnSliderValueDecreased;
    Event<> OnSliderPointerUp;
    Event<> OnSliderDragEnd; // only with `m_pointerUpAndDragEnd`

    void OnBeginDrag(const PointerEventPointer& event) override;
    void OnDrag(const PointerEventPointer& event) override;
    void OnEndDrag(const PointerEventPointer& event) override;
    void OnPointerUp(const PointerEventPointer& event) override;

private:
    float Rise(const PointerEventPointer& event) const;
    void Tell(bool increased);

    bool m_pointerUpAndDragEnd = false;
    bool m_lastDirection = false; // upwards
};

}
