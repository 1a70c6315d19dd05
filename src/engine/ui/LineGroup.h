#pragma once

#include "engine/ui/Alignment.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

// Lays its shown children side by side. Base of the groups along one axis.
class LineGroup : public Layout, public Preferred {
    COMPONENT(LineGroup)

public:
    void SetSpacing(float spacing); // may be negative

    Vector2 PreferredSize() const override;

private:
    virtual bool IsVertical() const = 0;
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override;
    Vector2 SizeOf(const SceneObject& child) const;

    struct Axis {
        bool vertical;
        float begin;  // the padding before the first child
        float before; // how much of the free room goes there
        bool control;
        bool expand;
    };
    void ArrangeAlong(const Axis& axis, const std::vector<SceneObject*>& children);

    render::Sides m_padding;
    float m_spacing = 0;
    text::Horizontal m_align = text::Horizontal::Left;
    text::Vertical m_valign = text::Vertical::Top;
    // Children get the size that they ask for.
    bool m_controlWidth = false;
    bool m_controlHeight = false;
    // Children share the room that is left; with a controlled size they fill it.
    bool m_expandWidth = false;
    bool m_expandHeight = false;
};

class HorizontalGroup final : public LineGroup {
    COMPONENT(HorizontalGroup)

private:
    bool IsVertical() const override { return false; }
};

class VerticalGroup final : public LineGroup {
    COMPONENT(VerticalGroup)

private:
    bool IsVertical() const override { return true; }
};

}
