#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(Direction, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// A value on a track. Without a knob it is a progress bar, which only code can change.
class Slider : public Control, public DragReceiver {
    COMPONENT(Slider)

public:
    Event<float> OnValueChanged;
    Event<> OnReleased; // the player has released it

    float Value() const { return m_value; }
    void SetValue(float value); // clamped; raises the event if it changes
    void SetSilently(float value);
    float Minimum() const { return m_minimum; }
    float Maximum() const { return m_maximum; }
    void SetRange(float minimum, float maximum);
    Direction GetDirection() const { return m_direction; }

    void OnPointerDown(const PointerEventPointer& event) override;
    void OnPointerUp(const PointerEventPointer& event) override;
    bool WantsDrag(const PointerEvent&) const override { return m_knob && IsPressed() && IsUsable(); }
    void OnDrag(const PointerEventPointer& event) override;

protected:
    void OnCreated() override;
    void Place();
    // Returns the fraction of the track that the knob covers. With 0 the knob keeps its own size.
    virtual float KnobPart() const { return 0; }

    Ref<SceneObject> m_knob;

private:
    bool IsVertical() const { return m_direction >= Direction::BottomToTop; }
    bool IsReversed() const
    {
        return m_direction == Direction::RightToLeft || m_direction == Direction::TopToBottom;
    }
    float Along(Vector2 point) const { return IsVertical() ? point.y : point.x; }
    float ValuePart() const; // 0 at the minimum, 1 at the maximum
    float PartAt(Vector2 screen) const;
    void Stretch(SceneObject& object, float from, float to);

    Ref<SceneObject> m_fill;
    float m_minimum = 0;
    float m_maximum = 1;
    float m_value = 0;
    Direction m_direction = Direction::LeftToRight;
    float m_grip = 0; // from the knob's centre to the grab point, as a fraction of the track
};

}
