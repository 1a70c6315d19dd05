/*
 * Lays out the shown children in a table of equal cells. TableFor derives the columns and the size
 * of the content from the number of children; PreferredSize adds the padding to it, and Arrange
 * spreads the space left over according to the alignment.
 */
#include "engine/ui/GridGroup.h"

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"

namespace engine::ui {

REGISTER_COMPONENT(GridGroup, m_padding, m_cell, m_spacing, m_columns, m_rows, m_align, m_valign)

static const NodeKind grid("grid", "GridGroup");

void GridGroup::SetSpacing(Vector2 spacing)
{
    m_spacing = spacing;
    MarkChanged();
}

void GridGroup::SetPadding(render::Sides padding)
{
    m_padding = padding;
    MarkChanged();
}

void GridGroup::SetColumns(int columns)
{
    m_columns = columns;
    MarkChanged();
}

GridGroup::Table GridGroup::TableFor(int children) const
{
    // Rounds up, so 7 children in lines of 3 need 3 lines. The length must not be 0.
    const auto linesOf = [children](int length) { return children / length + (children % length > 0); };
    int columns = m_columns;
    if (columns <= 0 && m_rows > 0) {
        columns = linesOf(m_rows);
    } else if (columns <= 0) {
        // n columns have n - 1 gaps, so one spacing is added first: width 320, cells of 100 and
        // spacing 10 give 330 / 110 = 3. The 0.001 absorbs rounding errors.
        const float fitting = (Object()->Width() - m_padding.Sum().x + m_spacing.x + 0.001F) /
                              std::max(m_cell.x + m_spacing.x, 1.F);
        columns = fitting > 1 ? int(std::min(fitting, float(children))) : 1;
    }
    // Without children the count may be 0 here, and linesOf would divide by it.
    columns = std::max(columns, 1);
    const int rows = linesOf(columns);
    const Vector2 cells{float(std::min(columns, children)), float(rows)};
    const Vector2 gaps{std::max(cells.x - 1, 0.F), std::max(cells.y - 1, 0.F)};
    return {columns, cells * m_cell + gaps * m_spacing};
}

Vector2 GridGroup::PreferredSize() const
{
    return TableFor(int(ShownChildren().size())).size + m_padding.Sum();
}

void GridGroup::Arrange()
{
    const auto children = ShownChildren();
    const Table table = TableFor(int(children.size()));
    const Vector2 free = Object()->Size() - m_padding.Sum() - table.size;
    const Vector2 start{m_padding.left + free.x * PartBefore(m_align),
                        m_padding.top + free.y * PartBefore(m_valign)};
    for (size_t i = 0; i < children.size(); ++i) {
        const Vector2 place{float(int(i) % table.columns), float(int(i) / table.columns)};
        const Vector2 inset = start + place * (m_cell + m_spacing);
        children[i]->SetInset(Edge::Left, inset.x, m_cell.x);
        children[i]->SetInset(Edge::Top, inset.y, m_cell.y);
    }
    PreferredSizeChanged(*Object());
}

}
