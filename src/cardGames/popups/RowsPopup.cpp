/*
 * Sizes a popup to its number of rows, starting from the height that the template had at creation.
 */
#include "cardGames/popups/RowsPopup.h"

namespace cardGames {

REGISTER_COMPONENT(RowsPopup, m_rows, m_heightOfRow, m_mostRows)

void RowsPopup::OnCreated()
{
    PopupBase::OnCreated();
    m_fullHeight = Object()->Size().y;
}

void RowsPopup::ClearRows()
{
    for (const auto& row : m_rows->Children())
        row->Destroy();
}

void RowsPopup::FitHeight(int rows)
{
    constexpr float partOfNextRow = 0.4F; // is seen of a longer list, so that the player scrolls
    const float seen = rows > m_mostRows ? float(m_mostRows) + partOfNextRow : float(rows);
    // With m_mostRows 5 and rows of 60, 3 rows make it 120 lower than the template, and 8 rows
    // (5.4 seen) 24 higher.
    Object()->SetHeight(m_fullHeight + (seen - float(m_mostRows)) * m_heightOfRow);
}

}
