#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

#include <array>
#include <optional>

namespace engine::ui {

class ScrollBar;

// A viewport on content that the player drags, flings or scrolls with the wheel. The position ranges from 0
// to 1 on each axis, from the left and from the bottom, so that 1 is the top. A tween of it ends when the
// player takes over.
class ScrollView final : public Component, public DragReceiver, public WheelReceiver {
    COMPONENT(ScrollView)

public:
    Event<Vector2> OnScrolled; // with the new position

    Vector2 Position() const;
    void SetPosition(Vector2 position);
    float HorizontalPosition() const { return Position().x; }
    float VerticalPosition() const { return Position().y; }
    void SetHorizontalPosition(float position) { SetPosition({position, Position().y}); }
    void SetVerticalPosition(float position) { SetPosition({Position().x, position}); }

    void SetAxes(bool horizontal, bool vertical);
    Ref<SceneObject> Content() const { return m_content; }
    void SetContent(const Ref<SceneObject>& content);

    bool WantsDrag(const PointerEvent& event) const override;
    void OnTouched(const PointerEventPointer& event) override;
    void OnBeginDrag(const PointerEventPointer& event) override;
    void OnDrag(const PointerEventPointer& event) override;
    void OnEndDrag(const PointerEventPointer& event) override;
    void OnWheel(const PointerEventPointer& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    // The content along one axis, in units of the view.
    struct Span {
        float low;    // from the beginning of the view to that of the content
        float hidden; // by how much the content is longer than the view
        float rest;   // the position of content that is shorter than the view

        float Excess(float place) const; // the distance from there to a position that fills the view
        float Position() const;
    };
    struct Axis {
        float speed = 0; // units per second
        float wheel = 0; // the remaining distance of a wheel scroll
        float grip = 0;  // from the pointer to the content, while it is dragged
        float last = 0;
    };

    Rect ContentArea() const;
    Span SpanOf(bool vertical) const;
    static float Glide(Axis& axis, const Span& span);
    void Stop();
    void MoveContent(Vector2 way);
    bool IsOn(bool vertical) const { return vertical ? m_vertical : m_horizontal; }
    void MoveByBar(bool vertical, float position);
    void Report();

    Ref<SceneObject> m_content;
    bool m_horizontal = false;
    bool m_vertical = true;
    Ref<ScrollBar> m_horizontalBar;
    Ref<ScrollBar> m_verticalBar;

    std::array<Axis, 2> m_axes; // horizontal, vertical
    bool m_dragging = false;
    bool m_reporting = false;
    std::optional<Vector2> m_reported;
};

}
