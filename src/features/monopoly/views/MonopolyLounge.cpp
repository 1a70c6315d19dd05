/*
 * Loops the ambient sound from the time the canvas is found until the screen is destroyed.
 */
#include "features/monopoly/views/MonopolyLounge.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyLounge, OnClose, OnInfoClick)

namespace {

constexpr const char* ambient = "monopoly_ambient";

}

void MonopolyLounge::OnCanvasInParentFound()
{
    m_controller->BaseFeature()->PlaySound(ambient, true);
}

void MonopolyLounge::OnDestroyed()
{
    // The screen may go before it has a controller.
    if (m_controller)
        m_controller->BaseFeature()->StopSound(ambient);
}

}
