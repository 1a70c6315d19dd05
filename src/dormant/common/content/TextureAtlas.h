#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace common {

struct SubTexture {
    std::string name;
    int32_t width = 0;
    int32_t height = 0;
    int32_t x = 0;
    int32_t y = 0;
    bool rotated = false;
};

// The positions of the images in an atlas.
struct TextureAtlas {
    std::string id;
    int32_t width = 0;
    int32_t height = 0;
    std::vector<SubTexture> subTextures;
};

}
