/*
 * Keeps sprites under names and lets several images share one such map. An image copies the map
 * before changing it, so a replacement stays its own.
 */
#include "dormant/features/framework/content/SpriteMap.h"

#include "engine/data/Collections.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(SharedMultiImage)

SpriteMap::SpriteMap(std::span<const SpritePointer> sheet)
{
    for (const SpritePointer& sprite : sheet)
        m_sprites[sprite->Name()] = sprite;
}

SpritePointer SpriteMap::GetSprite(const std::string& key) const
{
    return engine::data::GetOrDefault(m_sprites, key);
}

// Searches by the name of the stored sprite, not by its key, which stays the same. Once "a" holds
// a sprite named "b", only "b" finds that entry here. Returns the sprite that was replaced.
SpritePointer SpriteMap::RemapBySprite(const SpritePointer& sprite, std::string_view spriteName)
{
    const std::string_view name = spriteName.empty() ? std::string_view(sprite->Name()) : spriteName;
    const auto found =
        std::ranges::find_if(m_sprites, [name](const auto& entry) { return entry.second->Name() == name; });
    return found == m_sprites.end() ? nullptr : std::exchange(found->second, sprite);
}

// Clears the picture, which may come from the former map.
void SharedMultiImage::SetSprites(std::shared_ptr<const SpriteMap> sprites)
{
    m_sprites = std::move(sprites);
    Get<ui::Image>()->SetSprite(nullptr);
}

void SharedMultiImage::SetSprite(const std::string& key)
{
    if (const SpritePointer sprite = m_sprites->GetSprite(key))
        Get<ui::Image>()->SetSprite(sprite);
    else
        TollgroveLogger::ErrorFormat("There is no image by the name: {0}", key);
}

bool SharedMultiImage::RemapBySprite(const SpritePointer& sprite, std::string_view spriteName)
{
    const auto own = std::make_shared<SpriteMap>(*m_sprites);
    const SpritePointer former = own->RemapBySprite(sprite, spriteName);
    if (!former)
        return false;
    // The copy is kept only if something was replaced.
    m_sprites = own;
    // A picture already on show is swapped too, if it was the one replaced.
    if (const auto image = Get<ui::Image>(); image->Sprite() == former)
        image->SetSprite(sprite);
    return true;
}

}
