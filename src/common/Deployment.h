#pragma once

#include "engine/data/Json.h"

namespace common {

// What differs from one installation to the next: where the servers and the makers' pages are, and the
// constants that they share with the program. docs/services.md lists the members.
const engine::data::Json& Deployment();
void SetDeployment(engine::data::Json values); // once, at the start

}
