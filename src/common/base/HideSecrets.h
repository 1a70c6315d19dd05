#pragma once

#include <string>

namespace common {

// JSON text for the log, with a mask over what gives access to an account. The text may be cut off or no
// JSON at all.
std::string HideSecrets(std::string text);

}
