#pragma once

#include "engine/text/Font.h"

namespace engine::text {

// Returns a font of the system that has the letter, or null. Players' names come in every script, and the
// game's own fonts have only some of them.
const Font* FindSystemFont(char32_t letter);

}
