/*
 * Sets the sorting order of the canvas on its object each time it is enabled, and does nothing if
 * there is no canvas.
 */
#include "common/utils/DropDownTemplateSortingFix.h"

#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"

namespace common::utils {

REGISTER_COMPONENT(DropDownTemplateSortingFix)

void DropDownTemplateSortingFix::Describe(engine::Members<DropDownTemplateSortingFix>& members)
{
    members.Field("SortingOrder", &DropDownTemplateSortingFix::SortingOrder);
}

void DropDownTemplateSortingFix::OnEnabled()
{
    if (const auto canvas = Get<engine::ui::Canvas>())
        canvas->SetOrder(SortingOrder);
}

}
