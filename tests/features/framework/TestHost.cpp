/*
 * Registers the popup and the host below as components of the engine.
 */
#include "features/framework/TestHost.h"

namespace features {

REGISTER_COMPONENT(TestPopup)
REGISTER_COMPONENT(TestHost)

}
