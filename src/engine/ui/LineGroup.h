#pragma once

#include "engine/ui/Alignment.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

// The base of rows and columns, which arrange their active children side by side. A child keeps a size that
// its template or code gave it, and gets its preferred size on an axis without one.
class LineGroup : public Layout, public Preferred {
    COMPONENT(LineGroup)

public:
    void SetSpacing(float spacing); // may be negative
    float Spacing() const { return m_spacing; }
    void SetPadding(render::Sides padding);
    const render::Sides& Padding() const { return m_padding; }
    void SetAlignment(text::Horizontal horizontal, text::Vertical vertical);

    // Children share the free space. On a controlled axis those without a given size fill their share.
    void SetExpands(bool width, bool height);

    Vector2 PreferredSize() const override;

private:
    virtual bool IsVertical() const = 0;
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override;
    bool HasGivenSize(const SceneObject& child, bool vertical) const;
    float SizeOf(const SceneObject& child, bool vertical) const;

    struct Axis {
        bool vertical;
        float begin;  // the padding before the first child
        float before; // the fraction of the free space that goes there
        bool control;
        bool expand;
    };
    void ArrangeAlong(const Axis& axis, const std::vector<SceneObject*>& children);

    render::Sides m_padding;
    float m_spacing = 0;
    text::Horizontal m_align = text::Horizontal::Left;
    text::Vertical m_valign = text::Vertical::Top;
    bool m_controlWidth = false;
    bool m_controlHeight = false;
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
