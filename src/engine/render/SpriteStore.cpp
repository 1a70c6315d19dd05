/*
 * Loads sprites on demand and keeps them for later lookups. Find asks the cache first, then takes
 * the frame from the parsed sprites.xml and the image from the first file that opens. Both maps
 * fill lazily, but ReleaseUnused empties only the one of sprites, so the frame data stays in
 * memory.
 */
#include "engine/render/SpriteStore.h"

#include "engine/data/Files.h"
#include "engine/data/Xml.h"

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
        // from_chars skips no blanks and doesn't advance where it finds no number, so at least one
        // character must go or the loop would never end: "400 120" loses "400", then the blank,
        // then "120".
        text.remove_prefix(std::max<size_t>(1, size_t(end - text.data())));
    }
    return numbers;
}

// A single number applies to all sides.
Sides ToSides(std::string_view text)
{
    auto numbers = Numbers(text);
    // "6" becomes 6 6 6 6, while two or three numbers stay as they are and give no sides.
    numbers.resize(numbers.size() == 1 ? 4 : numbers.size(), numbers.empty() ? 0 : numbers.front());
    return numbers.size() == 4 ? Sides{numbers[0], numbers[1], numbers[2], numbers[3]} : Sides();
}

std::optional<std::string> Read(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return {};
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

}

const SpriteStore::Entries& SpriteStore::EntriesOf(std::string_view folder)
{
    if (const auto known = m_folders.find(folder); known != m_folders.end())
        return known->second;

    // Inserted before reading, so a folder without sprites.xml is remembered as empty.
    Entries& entries = m_folders[std::string(folder)];
    const std::filesystem::path path = m_art / folder / "sprites.xml";
    const auto text = Read(path);
    if (!text)
        return entries;
    const auto value = [](const data::XmlNode& node, std::string_view attribute) {
        const std::string* found = node.Find(attribute);
        return found ? *found : std::string();
    };
    for (const data::XmlNode& node : data::ParseXml(*text, path.string()).children) {
        Entry entry{value(node, "art"), {}};
        if (const auto size = Numbers(value(node, "size")); size.size() == 2)
            entry.frame.size = {size[0], size[1]};
        entry.frame.margin = ToSides(value(node, "margin"));
        entry.frame.border = ToSides(value(node, "border"));
        entries.insert_or_assign(value(node, "name"), entry);
    }
    return entries;
}

SpritePointer SpriteStore::Find(std::string_view name)
{
    if (auto known = m_sprites.find(name); known != m_sprites.end())
        return known->second;
    // Names also come from downloaded views, which must not reach other folders.
    if (!data::IsInnerPath(name))
        return nullptr;

    // For "panel/small/header" this is "panel": the topmost folder's sprites.xml counts, and its
    // entries are keyed by the full name.
    const Entries& entries = EntriesOf(name.substr(0, name.find('/')));
    const auto entry = entries.find(name);
    std::vector<std::string> files{std::string(name) + ".svg", std::string(name) + ".png",
                                   std::string(name) + ".jpg"};
    if (entry != entries.end() && !entry->second.file.empty())
        files = {entry->second.file};
    for (const std::string& path : files) {
        auto file = Read(m_art / path);
        if (!file)
            continue;
        auto sprite = std::make_shared<Sprite>(std::string(name), *file);
        // Without a size, the entry's margin and border are ignored too.
        if (entry != entries.end() && entry->second.frame.size != Vector2())
            sprite->SetFrame(entry->second.frame);
        m_sprites.emplace(name, sprite);
        return sprite;
    }
    // Misses aren't remembered, so the next call tries the files again.
    return nullptr;
}

void SpriteStore::ReleaseUnused()
{
    // A count of one means that only this map still holds the sprite.
    std::erase_if(m_sprites, [](const auto& sprite) { return sprite.second.use_count() == 1; });
}

}
