#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/PartPresenter.h"
#include "engine/render/Texture.h"

#include <memory>
#include <optional>
#include <span>

struct SDL_Renderer;

namespace engine::render {

// Draws textured triangles, which is all that both of the library's renderers support. Everything else (grey,
// shine, soft edges, outlines) is prepared as textures or meshes. Consecutive meshes with the same texture
// are drawn in one batch.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer);
    ~Painter();

    TexturePointer MakeTexture(const Pixels& pixels);
    // Creates a texture whose contents are undefined until they are filled.
    TexturePointer MakeTexture(int width, int height);
    void Update(const Texture& texture, int x, int y, const Pixels& pixels);

    // Positions are real pixels with y down. Without a texture the triangles are plain colour.
    void Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices);
    // Adds a mesh that is not placed yet, and returns its vertices for the caller to place before the next
    // call. This spares a copy. The software renderer needs Draw, which has to see where a mesh lies.
    std::span<Vertex> Add(const Texture* texture, const Mesh& mesh);
    void Draw(const Texture* texture, const Mesh& mesh) { Draw(texture, mesh.vertices, mesh.indices); }
    // Restricts drawing to a rectangle. Passing nullopt removes the restriction.
    void SetClip(const std::optional<PixelRect>& clip);
    void Clear(Tint colour); // within the clip
    // Begins a new frame of the window. One that is kept can be continued later.
    void BeginFrame(bool isKept);
    // Creates the texture of the kept frame ahead. Returns whether it has.
    bool ReserveFrame();
    // Goes on drawing into the frame that was presented last. Returns false if it was not kept, or is lost.
    bool ContinueFrame();
    // Reads back the pixels of the window.
    Pixels Read();
    // Shows the frame. The rectangles are what has changed since the last one, by default all of it.
    void Present(std::span<const PixelRect> changes = {});

    // The software renderer truncates positions to whole pixels and does not smooth edges.
    bool IsSoftware() const { return m_isSoftware; }
    // Returns the longest side that a texture may have.
    int LargestTexture() const { return m_largestTexture; }
    // Returns the number of draw calls since the last Present.
    int Batches() const { return m_batches; }

private:
    TexturePointer Wrap(int access, int width, int height);
    // Draws into a texture from now on, or into the window if it is null. This also removes the clip.
    void SetTarget(const TexturePointer& target);
    // Gives the kept frame the window's size. It stays null if no texture can have that.
    void MakeFrame();
    bool FitsWindow();
    std::span<Vertex> Append(const Texture* texture, std::span<const Vertex> vertices,
                             std::span<const int> indices);
    void Flush();
    // Tells whether the window's own buffer keeps its contents, so that a kept frame needs no texture.
    bool KeepsWindow() const { return m_isSoftware || m_parts; }

    static constexpr size_t largestBatch = 16384; // vertices

    SDL_Renderer* m_renderer;
    std::shared_ptr<void> m_alive; // textures that outlive the renderer see that it is gone
    Mesh m_batch;
    std::shared_ptr<const Texture> m_texture; // the texture of the current batch
    std::optional<PixelRect> m_clip;
    TexturePointer m_target;
    std::unique_ptr<PartPresenter> m_parts; // null if the driver shows only whole frames
    TexturePointer m_frame;                 // the kept frame, unless the window keeps it
    bool m_isKeeping = false;               // the current frame shall be kept
    bool m_isFrameKept = false;             // the last frame can be continued
    int m_batches = 0;
    bool m_isSoftware = false;
    int m_largestTexture = 0;
};

}
