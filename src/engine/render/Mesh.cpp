/*
 * Converts a float colour to bytes.
 */
#include "engine/render/Mesh.h"

namespace engine::render {

Tint ToTint(const Colour& colour)
{
    auto part = [](float value) {
        // NaN also gives 0, and 0.5 gives 127.5 + 0.5 = 128.
        return value > 0 ? uint8_t(std::min(value, 1.0F) * 255 + 0.5F) : uint8_t(0);
    };
    return {part(colour.r), part(colour.g), part(colour.b), part(colour.a)};
}

}
