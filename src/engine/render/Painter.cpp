#include "engine/render/Painter.h"

#include "engine/core/Error.h"

#include <SDL_render.h>

#include <cstddef>

namespace engine::render {

static_assert(sizeof(Vertex) == sizeof(SDL_Vertex) && offsetof(Vertex, tint) == offsetof(SDL_Vertex, color) &&
              offsetof(Vertex, texture) == offsetof(SDL_Vertex, tex_coord));

Painter::Painter(SDL_Renderer* renderer) : m_renderer(renderer), m_alive(std::make_shared<bool>(true))
{
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    m_isSoftware = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
}

Painter::~Painter() = default;

TexturePointer Painter::MakeTexture(const Pixels& pixels)
{
    auto texture = MakeTexture(pixels.width, pixels.height);
    Update(*texture, 0, 0, pixels);
    return texture;
}

TexturePointer Painter::MakeTexture(int width, int height)
{
    return Wrap(SDL_TEXTUREACCESS_STATIC, width, height);
}

TexturePointer Painter::MakeTarget(int width, int height)
{
    auto target = Wrap(SDL_TEXTUREACCESS_TARGET, width, height);
    // What was drawn into a clear texture has its alpha multiplied in. The software renderer knows no
    // such blending: there the half clear parts of a target come out darker.
    auto blend = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                            SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                            SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    target->m_alphaMultiplied = SDL_SetTextureBlendMode(target->Handle(), blend) == 0;
    return target;
}

TexturePointer Painter::Wrap(int access, int width, int height)
{
    auto* texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!texture)
        throw Error("Cannot make a texture of " + std::to_string(width) + " x " + std::to_string(height) +
                    ": " + SDL_GetError());
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return std::make_shared<Texture>(m_alive, texture, width, height);
}

void Painter::Update(const Texture& texture, int x, int y, const Pixels& pixels)
{
    if (&texture == m_texture.get())
        Flush();
    SDL_Rect part{x, y, pixels.width, pixels.height};
    SDL_UpdateTexture(texture.Handle(), &part, pixels.bytes.data(), pixels.width * 4);
}

void Painter::Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices)
{
    if (texture != m_texture.get() || m_batch.vertices.size() > largestBatch) {
        Flush();
        m_texture = texture ? texture->shared_from_this() : nullptr;
    }
    int first = int(m_batch.vertices.size());
    m_batch.vertices.insert(m_batch.vertices.end(), vertices.begin(), vertices.end());
    size_t firstIndex = m_batch.indices.size();
    m_batch.indices.resize(firstIndex + indices.size());
    std::transform(indices.begin(), indices.end(), m_batch.indices.begin() + ptrdiff_t(firstIndex),
                   [first](int index) { return first + index; });
}

void Painter::Flush()
{
    if (m_batch.indices.empty())
        return;
    // One coordinate a hair outside 0..1 would make the library drop the whole batch.
    for (Vertex& vertex : m_batch.vertices) {
        vertex.texture.x = std::clamp(vertex.texture.x, 0.0F, 1.0F);
        vertex.texture.y = std::clamp(vertex.texture.y, 0.0F, 1.0F);
    }
    // Rounded each by itself, begin and width of neighbours would leave gaps between them.
    for (Vertex& vertex : m_batch.vertices) {
        if (m_isSoftware)
            vertex.position = {std::round(vertex.position.x), std::round(vertex.position.y)};
    }
    if (m_texture && m_texture->m_alphaMultiplied) {
        for (Vertex& vertex : m_batch.vertices) {
            Tint& tint = vertex.tint;
            tint.r = uint8_t(tint.r * tint.a / 255);
            tint.g = uint8_t(tint.g * tint.a / 255);
            tint.b = uint8_t(tint.b * tint.a / 255);
        }
    }
    SDL_RenderGeometry(m_renderer, m_texture ? m_texture->Handle() : nullptr,
                       reinterpret_cast<const SDL_Vertex*>(m_batch.vertices.data()),
                       int(m_batch.vertices.size()), m_batch.indices.data(), int(m_batch.indices.size()));
    m_batch.Clear();
    ++m_batches;
}

void Painter::SetClip(const std::optional<PixelRect>& clip)
{
    if (clip == m_clip)
        return;
    Flush();
    m_clip = clip;
    // The library takes an empty rectangle for no clip at all.
    SDL_Rect rect{};
    if (clip)
        rect = {clip->x, clip->y, clip->width, clip->height};
    if (clip && (clip->width <= 0 || clip->height <= 0))
        rect = {-2, -2, 1, 1};
    SDL_RenderSetClipRect(m_renderer, clip ? &rect : nullptr);
}

void Painter::SetTarget(const TexturePointer& target)
{
    SetClip({});
    Flush();
    m_target = target;
    SDL_SetRenderTarget(m_renderer, target ? target->Handle() : nullptr);
}

void Painter::Clear(Tint colour)
{
    m_batch.Clear();
    SDL_SetRenderDrawColor(m_renderer, colour.r, colour.g, colour.b, colour.a);
    SDL_RenderClear(m_renderer);
}

Pixels Painter::Read()
{
    Flush();
    int width = 0;
    int height = 0;
    if (m_target) {
        width = m_target->Width();
        height = m_target->Height();
    } else {
        SDL_GetRendererOutputSize(m_renderer, &width, &height);
    }
    Pixels pixels(width, height);
    if (SDL_RenderReadPixels(m_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.bytes.data(), width * 4) !=
        0)
        throw Error(std::string("Cannot read the picture back: ") + SDL_GetError());
    if (!m_target) {
        for (size_t alpha = 3; alpha < pixels.bytes.size(); alpha += 4)
            pixels.bytes[alpha] = 255;
    }
    return pixels;
}

void Painter::Present()
{
    Flush();
    SDL_RenderPresent(m_renderer);
    m_batches = 0;
}

}
