/*
 * Registers the tip with the two methods that end it.
 */
#include "rummy/tutorial/Tip.h"

namespace rummy {

REGISTER_COMPONENT(Tip, Exit, Remove)

}
