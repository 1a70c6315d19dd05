#pragma once

#include "engine/render/Pixels.h"

#include <string>

namespace engine::render {

// Returns the bytes of a PNG file. Throws an Error for an empty image.
std::string EncodePng(const Pixels& pixels);

}
