#pragma once

#include "engine/ui/Alignment.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

// Arranges its active children in cells of one size, row by row from the upper left.
class GridGroup final : public Layout, public Preferred {
    COMPONENT(GridGroup)

public:
    Vector2 Cell() const { return m_cell; }
    void SetSpacing(Vector2 spacing);
    void SetPadding(render::Sides padding);
    // With 0, there are as many as fit into the width, or as the number of rows requires.
    void SetColumns(int columns);

    Vector2 PreferredSize() const override;

private:
    void Arrange() override;
    bool Heeds(const SceneObject&) const override { return false; }
    struct Table {
        int columns;
        Vector2 size;
    };
    Table TableFor(int children) const;

    render::Sides m_padding;
    Vector2 m_cell{100, 100};
    Vector2 m_spacing;
    int m_columns = 0;
    int m_rows = 0;
    text::Horizontal m_align = text::Horizontal::Left;
    text::Vertical m_valign = text::Vertical::Top;
};

}
