#pragma once

#include <string>

namespace foundation {

// Masks the credentials in a JSON text, for the log. The text may be truncated, or not JSON at all.
std::string HideSecrets(std::string text);

}
