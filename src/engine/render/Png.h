#pragma once

#include "engine/render/Pixels.h"

#include <string>

namespace engine::render {

// Returns the bytes of a PNG file. An empty image is an Error.
std::string EncodePng(const Pixels& pixels);

}
