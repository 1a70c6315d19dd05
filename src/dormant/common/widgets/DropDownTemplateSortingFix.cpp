/*
 * Gives the canvas on the same object its configured order whenever the component is enabled;
 * without a canvas it does nothing.
 */
#include "dormant/common/widgets/DropDownTemplateSortingFix.h"

#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"

namespace common {

REGISTER_COMPONENT(DropDownTemplateSortingFix, m_sortingOrder)

void DropDownTemplateSortingFix::OnEnabled()
{
    if (const auto canvas = Get<ui::Canvas>())
        canvas->SetOrder(m_sortingOrder);
}

}
