/*
 * Registers the control panel as a component, without listing any fields.
 */
#include "dormant/rummy/avatars/RummyLeftControlPanelView.h"

namespace rummy {

REGISTER_COMPONENT(RummyLeftControlPanelView)

}
