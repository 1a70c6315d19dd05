#pragma once

#include "engine/render/Pixels.h"

#include <memory>

struct SDL_Texture;

namespace engine::render {

// A texture of the renderer, created by the Painter and shared by its users. After the window has closed, it
// can only be destroyed.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    Texture(std::weak_ptr<void> renderer, SDL_Texture* texture, int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    SDL_Texture* Handle() const { return m_texture; }

private:
    std::weak_ptr<void> m_renderer;
    SDL_Texture* m_texture;
    int m_width;
    int m_height;
};

using TexturePointer = std::shared_ptr<Texture>;

}
