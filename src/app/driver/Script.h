#pragma once

#include "app/driver/Driver.h"

#include <iosfwd>
#include <string_view>

namespace app {

// Starts the driver's game and plays a script (docs/scripts.md) in it. The script's first lines may change
// the setup. Throws DriverFailure, with the number of the line, if a line cannot be read or done.
void PlayScript(std::string_view script, Driver& driver, Setup setup, std::ostream& output);

}
