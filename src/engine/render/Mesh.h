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

// A corner of a triangle. It has the memory layout of the library's vertex, so a mesh needs no conversion.
struct Vertex {
    Vector2 position;
    Tint tint;
    Vector2 texture; // 0..1, y down

    friend bool operator==(const Vertex&, const Vertex&) = default;
};

// Triangles with three indices each. They are built in an object's local units with y up, and converted to
// real pixels with y down before they are drawn.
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
