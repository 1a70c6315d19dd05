/*
 * Extends the reset of the sort button to the spin view that holds it, and takes the button from
 * there for callers.
 */
#include "rummy/table/rummy51/TableContentsViewRummy51.h"

#include "rummy/table/SortButtonView.h"
#include "rummy/table/rummy51/ButtonsSpinView.h"

namespace rummy {

REGISTER_COMPONENT(TableContentsViewRummy51, m_buttonSpinView)

void TableContentsViewRummy51::ResetSortButton()
{
    BaseTableContentsView::ResetSortButton();
    m_buttonSpinView->ResetHuntSortButton();
}

Ref<SceneObject> TableContentsViewRummy51::GetSortButton() const
{
    return m_buttonSpinView->GetSortButton()->Object();
}

}
