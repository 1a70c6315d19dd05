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
    float Spacing() const { return m_spacing; }
    void SetPadding(render::Sides padding);
    const render::Sides& Padding() const { return m_padding; }
    void SetAlignment(text::Horizontal horizontal, text::Vertical vertical);

    Vector2 PreferredSize() const override;

protected:
    explicit LineGroup(bool vertical) : m_vertical(vertical) {}

private:
    void Arrange() override;
    bool HeedsPreferred() const override { return m_controlWidth || m_controlHeight; }
    Vector2 SizeOf(const SceneObject& child) const;

    const bool m_vertical;
    render::Sides m_padding;
    float m_spacing = 0;
    text::Horizontal m_align = text::Horizontal::Left;
    text::Vertical m_valign = text::Vertical::Top;
    // Children get the size that they ask for, and share what is left of the group's.
    bool m_controlWidth = false;
    bool m_controlHeight = false;
    bool m_expandWidth = false;
    bool m_expandHeight = false;
};

class HorizontalGroup final : public LineGroup {
    COMPONENT(HorizontalGroup)

public:
    HorizontalGroup() : LineGroup(false) {}
};

class VerticalGroup final : public LineGroup {
    COMPONENT(VerticalGroup)

public:
    VerticalGroup() : LineGroup(true) {}
};

}
