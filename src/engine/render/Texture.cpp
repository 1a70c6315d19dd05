/*
 * Owns an SDL texture for as long as its renderer exists.
 */
#include "engine/render/Texture.h"

#include <SDL_render.h>

namespace engine::render {

Texture::Texture(std::weak_ptr<void> renderer, SDL_Texture* texture, int width, int height)
    : m_renderer(std::move(renderer)), m_texture(texture), m_width(width), m_height(height)
{
}

Texture::~Texture()
{
    // Destroying a renderer frees its textures too.
    if (!m_renderer.expired())
        SDL_DestroyTexture(m_texture);
}

}
