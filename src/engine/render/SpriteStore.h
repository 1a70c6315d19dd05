#pragma once

#include "engine/render/Sprite.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace engine::render {

// Finds shipped sprites by name: "panel/header" is art/panel/header.svg, .png or .jpg, with the frame that
// art/panel/sprites.xml gives it. All users of a name share one sprite.
//
//     <sprite name="panel/header" size="400 120" margin="6" border="20"/>
//
// The size is what layouts use. The margin is how far the art reaches beyond it, for shadows and light; the
// file is as large as both together. A sprite with a border is stretched as nine slices, whose corners reach
// so far into the size. `art` names the file if it isn't the sprite's own name. Four numbers stand for the
// left, top, right and bottom.
class SpriteStore {
public:
    // The folder is the one that holds art/.
    explicit SpriteStore(const std::filesystem::path& folder) : m_art(folder / "art") {}

    // Returns null if there is no such file. Throws an Error for a damaged one.
    SpritePointer Find(std::string_view name);
    // Frees the sprites that are no longer referenced.
    void ReleaseUnused();

private:
    struct Entry {
        std::string file; // relative to art/
        SpriteFrame frame;
    };

    using Entries = std::map<std::string, Entry, std::less<>>;

    const Entries& EntriesOf(std::string_view folder); // reads them on first use

    std::filesystem::path m_art;
    std::map<std::string, Entries, std::less<>> m_folders;
    std::map<std::string, SpritePointer, std::less<>> m_sprites;
};

}
