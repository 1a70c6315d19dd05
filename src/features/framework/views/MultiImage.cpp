/*
 * Finds sprites by key in a map and puts them into the image on the same object.
 */
#include "features/framework/views/MultiImage.h"

#include "engine/data/Collections.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(MultiImage, m_sprites)

SpritePointer MultiImage::GetSprite(const std::string& key) const
{
    return engine::data::GetOrDefault(m_sprites, key);
}

void MultiImage::SetSprite(const std::string& key)
{
    // A key whose sprite is null is treated like an unknown one.
    if (const SpritePointer sprite = GetSprite(key))
        Get<ui::Image>()->SetSprite(sprite);
    else
        TollgroveLogger::ErrorFormat("There is no image called {0}", key);
}

bool MultiImage::RemapByKey(const std::string& key, const SpritePointer& sprite)
{
    const auto entry = m_sprites.find(key);
    if (entry == m_sprites.end())
        return false;
    // Must run before the entry is overwritten, since the old sprite tells whether the image needs
    // the new one.
    if (const auto image = Get<ui::Image>(); image->Sprite() == entry->second)
        image->SetSprite(sprite);
    entry->second = sprite;
    return true;
}

}
