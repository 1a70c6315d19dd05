#pragma once

#include <functional>
#include <string>

namespace common {

// Opens the support page in the browser. Whoever knows the page and the player puts itself here.
extern std::function<void(int subject, const std::string& message)> OpenSupportPage;

}
