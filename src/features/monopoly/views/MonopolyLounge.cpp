#include "features/monopoly/views/MonopolyLounge.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyLounge, OnCloseClicked, OnInfoClicked)

namespace {

constexpr const char* ambient = "monopoly_ambient";

}

void MonopolyLounge::OnCanvasInParentFound()
{
    m_controller->baseFeature()->PlaySound(ambient, true);
}

void MonopolyLounge::OnDestroyed()
{
    if (m_controller)
        m_controller->baseFeature()->StopSound(ambient);
}

}
