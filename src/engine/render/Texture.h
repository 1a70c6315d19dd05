#pragma once

#include <cstdint>
#include <memory>
#include <vector>

struct SDL_Texture;

namespace engine::render {

// A picture in memory: four bytes a pixel in the order red, green, blue, alpha, rows from the top.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> bytes;
};

// Pixels that the renderer holds. Made by the Painter, shared by whoever draws them.
class Texture {
public:
    Texture(SDL_Texture* texture, int width, int height) : m_texture(texture), m_width(width), m_height(height) { }
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    SDL_Texture* Handle() const { return m_texture; }

private:
    SDL_Texture* m_texture;
    int m_width;
    int m_height;
};

using TexturePointer = std::shared_ptr<Texture>;

}
