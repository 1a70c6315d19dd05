#pragma once

#include "engine/render/Sprite.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace engine::render {

// Shipped sprites by name: "panel/header" is panel/header.svg, .png or .jpg in the art's folder.
// Whoever asks for the same name shares one sprite.
class SpriteStore {
public:
    explicit SpriteStore(std::filesystem::path folder);

    // Null if there is no such file; a damaged one is an Error.
    SpritePointer Find(std::string_view name);
    // Forgets the sprites that nothing else holds.
    void ReleaseUnused();

private:
    std::filesystem::path m_folder;
    std::map<std::string, SpritePointer, std::less<>> m_sprites;
};

}
