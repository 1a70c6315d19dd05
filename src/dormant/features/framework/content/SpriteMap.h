#pragma once

#include "engine/ui/Image.h"

#include <map>

namespace features::framework {

// Sprites by name.
class SpriteMap {
public:
    using Sprites = std::map<std::string, SpritePointer>;

    SpriteMap() = default;
    explicit SpriteMap(Sprites sprites) : m_sprites(std::move(sprites)) {}
    explicit SpriteMap(std::span<const SpritePointer> sheet); // under the sprites' own names

    bool ContainsSprite(const std::string& key) const { return m_sprites.contains(key); }
    SpritePointer GetSprite(const std::string& key) const; // or null
    const Sprites& GetSprites() const { return m_sprites; }
    // Replaces the first sprite that has the new one's name, or the given one. Returns the former, or null
    // if there is none.
    SpritePointer RemapBySprite(const SpritePointer& sprite, std::string_view spriteName = {});

private:
    Sprites m_sprites;
};

// Lets the image of its object switch among sprites that several images share.
class SharedMultiImage final : public Component {
    COMPONENT(SharedMultiImage)

public:
    void SetSprites(std::shared_ptr<const SpriteMap> sprites);
    void SetSprite(const std::string& key);
    // Changes only this image, which has a map of its own from then on. Returns whether there is such a
    // sprite.
    bool RemapBySprite(const SpritePointer& sprite, std::string_view spriteName = {});

private:
    std::shared_ptr<const SpriteMap> m_sprites = std::make_shared<SpriteMap>();
};

}
