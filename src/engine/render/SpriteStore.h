#pragma once

#include "engine/render/Sprite.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace engine::render {

// Finds shipped sprites by name: "panel/header" is art/panel/header.svg, .png or .jpg, with the frame that
// the sprites section of style.xml gives it. All users of a name share one sprite.
class SpriteStore {
public:
    // The folder is the one that holds style.xml and art/.
    explicit SpriteStore(std::filesystem::path folder);

    // Returns null if there is no such file. Throws an Error for a damaged one.
    SpritePointer Find(std::string_view name);
    // Frees the sprites that are no longer referenced.
    void ReleaseUnused();

private:
    struct Entry {
        std::string file; // relative to art/
        SpriteFrame frame;
    };

    std::filesystem::path m_art;
    std::map<std::string, Entry, std::less<>> m_entries;
    std::map<std::string, SpritePointer, std::less<>> m_sprites;
};

}
