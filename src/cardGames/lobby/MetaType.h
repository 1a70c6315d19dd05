#pragma once

#include <string>

namespace cardGames {

// The name of a feature that surrounds the matches, such as "Picker". Remote settings, views and the
// registries of the extension points use it. No list holds all names: each feature has its own in its
// description (Feature.h).
using MetaType = std::string;

}
