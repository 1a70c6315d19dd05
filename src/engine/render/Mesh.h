#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <vector>

namespace engine::render {

struct Tint {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    friend bool operator==(const Tint&, const Tint&) = default;
};

Tint ToTint(const Colour& colour);

// A corner of a triangle. Laid out as the library's own vertex, so that a mesh is passed on as it is.
struct Vertex {
    Vector2 position;
    Tint tint;
    Vector2 texture; // 0..1, y down

    friend bool operator==(const Vertex&, const Vertex&) = default;
};

// Triangles, three indices each. Builders place them in an object's own units with y up; whoever
// draws turns the positions into real pixels with y down.
struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<int> indices;

    void Clear()
    {
        vertices.clear();
        indices.clear();
    }

    friend bool operator==(const Mesh&, const Mesh&) = default;
};

}
