#include "engine/render/SpriteStore.h"

#include "engine/core/Error.h"

#include <pugixml.hpp>

#include <charconv>
#include <fstream>
#include <sstream>

namespace engine::render {

namespace {

std::vector<float> Numbers(std::string_view text)
{
    std::vector<float> numbers;
    while (!text.empty()) {
        float number = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error == std::errc())
            numbers.push_back(number);
        text.remove_prefix(std::max<size_t>(1, size_t(end - text.data())));
    }
    return numbers;
}

Sides ToSides(std::string_view text)
{
    auto numbers = Numbers(text);
    if (numbers.size() == 1)
        return {numbers[0], numbers[0], numbers[0], numbers[0]};
    if (numbers.size() == 4)
        return {numbers[0], numbers[1], numbers[2], numbers[3]};
    return {};
}

}

SpriteStore::SpriteStore(std::filesystem::path folder) : m_art(folder / "art")
{
    pugi::xml_document style;
    if (!style.load_file((folder / "style.xml").c_str()))
        return;
    for (pugi::xml_node node : style.child("style").child("sprites").children("sprite")) {
        Entry entry{node.attribute("art").as_string(), {}};
        auto size = Numbers(node.attribute("size").as_string());
        if (size.size() == 2)
            entry.frame.size = {size[0], size[1]};
        entry.frame.margin = ToSides(node.attribute("margin").as_string());
        entry.frame.border = ToSides(node.attribute("border").as_string());
        m_entries.insert_or_assign(node.attribute("name").as_string(), entry);
    }
}

SpritePointer SpriteStore::Find(std::string_view name)
{
    if (auto known = m_sprites.find(name); known != m_sprites.end())
        return known->second;
    // Names also come from downloaded layouts, which have no business in other folders.
    if (name.empty() || name.front() == '/' || name.find("..") != std::string_view::npos)
        return nullptr;

    auto entry = m_entries.find(name);
    std::vector<std::string> files{std::string(name) + ".svg", std::string(name) + ".png",
                                   std::string(name) + ".jpg"};
    if (entry != m_entries.end() && !entry->second.file.empty())
        files = {entry->second.file};
    for (const std::string& path : files) {
        std::ifstream file(m_art / path, std::ios::binary);
        if (!file)
            continue;
        std::ostringstream content;
        content << file.rdbuf();
        auto sprite = std::make_shared<Sprite>(std::string(name), content.view());
        if (entry != m_entries.end() && entry->second.frame.size != Vector2())
            sprite->SetFrame(entry->second.frame);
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
