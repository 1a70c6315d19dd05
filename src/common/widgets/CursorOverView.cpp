#include "common/widgets/CursorOverView.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(CursorOverView)

void CursorOverView::Describe(Members<CursorOverView>& members)
{
    members.Field("IsActiveExternal", &CursorOverView::IsActiveExternal);
}

}
