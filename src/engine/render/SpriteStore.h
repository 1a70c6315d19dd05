#pragma once

#include "engine/render/Sprite.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace engine::render {

// Shipped sprites by name: "panel/header" is art/panel/header.svg, .png or .jpg, framed as the
// sprites section of style.xml says. Whoever asks for the same name shares one sprite.
class SpriteStore {
public:
    // The folder that holds style.xml and art.
    explicit SpriteStore(std::filesystem::path folder);

    // Null if there is no such file; a damaged one is an Error.
    SpritePointer Find(std::string_view name);
    // Forgets the sprites that nothing else holds.
    void ReleaseUnused();

private:
    struct Entry {
        std::string file; // below art
        SpriteFrame frame;
    };

    std::filesystem::path m_art;
    std::map<std::string, Entry, std::less<>> m_entries;
    std::map<std::string, SpritePointer, std::less<>> m_sprites;
};

}
