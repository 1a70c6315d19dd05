/*
 * Registers the marker whose position ToastBase uses when the caller names none.
 */
#include "common/popups/ToastPlace.h"

namespace common {

REGISTER_COMPONENT(ToastPlace)

}
