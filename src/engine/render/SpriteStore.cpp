#include "engine/render/SpriteStore.h"

#include <fstream>
#include <sstream>

namespace engine::render {

SpriteStore::SpriteStore(std::filesystem::path folder) : m_folder(std::move(folder)) {}

SpritePointer SpriteStore::Find(std::string_view name)
{
    if (auto known = m_sprites.find(name); known != m_sprites.end())
        return known->second;
    // Names also come from downloaded layouts, which have no business in other folders.
    if (name.empty() || name.front() == '/' || name.find("..") != std::string_view::npos)
        return nullptr;

    for (const char* ending : {".svg", ".png", ".jpg"}) {
        std::ifstream file(m_folder / (std::string(name) + ending), std::ios::binary);
        if (!file)
            continue;
        std::ostringstream content;
        content << file.rdbuf();
        auto sprite = std::make_shared<Sprite>(std::string(name), std::move(content).str());
        m_sprites.emplace(name, sprite);
        return sprite;
    }
    return nullptr;
}

void SpriteStore::ReleaseUnused()
{
    std::erase_if(m_sprites, [](const auto& sprite) { return sprite.second.use_count() == 1; });
}

}
