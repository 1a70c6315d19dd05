#include "rummy/featureHost/RummyTollgroveOverlayWrapper.h"

namespace rummy {

REGISTER_COMPONENT(RummyTollgroveOverlayWrapper)

void RummyTollgroveOverlayWrapper::AddContent(const TemplatePointer& content)
{
    m_content = content->Make(Object());
}

void RummyTollgroveOverlayWrapper::OnBackButtonClicked()
{
    if (!IsInFront())
        return;
    if (BackClicked.IsEmpty())
        HideThis();
    else
        BackClicked.Raise();
}

}
