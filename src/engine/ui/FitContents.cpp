#include "engine/ui/FitContents.h"

#include "engine/scene/Members.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

REGISTER_COMPONENT(FitContents)

void FitContents::Describe(Members<FitContents>& members)
{
    members.Field("width", &FitContents::m_width).Field("height", &FitContents::m_height);
}

void FitContents::SetAxes(bool width, bool height)
{
    m_width = width;
    m_height = height;
    MarkChanged();
}

void FitContents::Arrange()
{
    // The height of a text depends on its width.
    if (m_width)
        Object()->SetWidth(PreferredSizeOf(*Object()).x);
    if (m_height)
        Object()->SetHeight(PreferredSizeOf(*Object()).y);
}

}
