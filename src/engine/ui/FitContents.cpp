#include "engine/ui/FitContents.h"

#include "engine/scene/Members.h"
#include "engine/ui/Preferred.h"

namespace engine::ui {

REGISTER_COMPONENT(FitContents, m_width, m_height)

void FitContents::Arrange()
{
    // The height of a text depends on its width.
    if (m_width)
        Object()->SetWidth(PreferredSizeOf(*Object()).x);
    if (m_height)
        Object()->SetHeight(PreferredSizeOf(*Object()).y);
}

}
