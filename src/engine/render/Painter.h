#pragma once

#include "engine/core/Geometry.h"
#include "engine/render/Texture.h"

#include <cstdint>
#include <span>

struct SDL_Renderer;

namespace engine::render {

struct Tint {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;
};

// A corner of a triangle in real pixels, y down. Laid out as the library's own vertex, so that
// a mesh is passed on without a copy.
struct Vertex {
    Vector2 position;
    Tint tint;
    Vector2 texture; // 0..1
};

struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};

// Draws textured triangles: all that both of the library's renderers can do. Everything else
// (grey, shine, soft edges, outlines) is prepared as textures or meshes.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);

    TexturePointer MakeTexture(const Pixels& pixels);
    TexturePointer MakeTarget(int width, int height);

    // Without a texture the triangles are plain colour.
    void Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices);
    void SetClip(const PixelRect* clip);
    // Draws into a texture from now on; null goes back to the window.
    void SetTarget(Texture* target);
    void Clear(Tint colour);
    Pixels Read();
    void Present();

private:
    SDL_Renderer* m_renderer;
};

}
