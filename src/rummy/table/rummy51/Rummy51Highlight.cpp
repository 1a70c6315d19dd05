#include "rummy/table/rummy51/Rummy51Highlight.h"

namespace rummy {

REGISTER_COMPONENT(Rummy51Highlight)

void Rummy51Highlight::Describe(Members<Rummy51Highlight>&) {}

}
