/*
 * Registers the drop slot component, whose behaviour is inline in its header.
 */
#include "rummy/table/rummy51/Rummy51Highlight.h"

namespace rummy {

REGISTER_COMPONENT(Rummy51Highlight)

}
