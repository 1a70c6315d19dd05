#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

#include <memory>
#include <optional>
#include <span>

struct SDL_Renderer;

namespace engine::render {

// Draws textured triangles: all that both of the library's renderers can do. Everything else
// (grey, shine, soft edges, outlines) is prepared as textures or meshes.
// Meshes with the same texture that follow each other reach the library as one.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    ~Painter();

    TexturePointer MakeTexture(const Pixels& pixels);
    // To be filled in parts: there may be anything in it before.
    TexturePointer MakeTexture(int width, int height);
    void Update(const Texture& texture, int x, int y, const Pixels& pixels);
    // A texture that can be drawn into.
    TexturePointer MakeTarget(int width, int height);

    // Positions are real pixels with y down. Without a texture the triangles are plain colour.
    void Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices);
    void Draw(const Texture* texture, const Mesh& mesh) { Draw(texture, mesh.vertices, mesh.indices); }
    // Nothing is drawn outside the clip, until it is taken off by an empty one.
    void SetClip(const std::optional<PixelRect>& clip);
    // Draws into a texture from now on; null goes back to the window. Takes the clip off.
    void SetTarget(const TexturePointer& target);
    void Clear(Tint colour);
    // What the window or the present target shows so far.
    Pixels Read();
    void Present();

    // Software cuts places down to whole pixels and does not smooth edges.
    bool IsSoftware() const { return m_isSoftware; }
    // How many calls drew triangles since the last Present.
    int Batches() const { return m_batches; }

private:
    TexturePointer Wrap(int access, int width, int height);
    void Flush();

    static constexpr size_t largestBatch = 16384; // vertices

    SDL_Renderer* m_renderer;
    std::shared_ptr<void> m_alive; // textures that outlive the renderer see that it is gone
    Mesh m_batch;
    std::shared_ptr<const Texture> m_texture; // that of the batch
    std::optional<PixelRect> m_clip;
    TexturePointer m_target;
    int m_batches = 0;
    bool m_isSoftware = false;
};

}
