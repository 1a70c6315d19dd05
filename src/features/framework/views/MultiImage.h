#pragma once

#include "engine/ui/Image.h"

#include <map>

namespace features::framework {

// Lets the image of its object switch among sprites with names.
//
//     <image name="Icon"><MultiImage><sprites dice="monopoly/dice"
//     ram="monopoly/ram"/></MultiImage></image>
class MultiImage final : public Component {
    COMPONENT(MultiImage)

public:
    SpritePointer GetSprite(const std::string& key) const; // or null
    // An unknown key is logged, and the image stays as it is.
    void SetSprite(const std::string& key);
    // Replaces the sprite of a key, also in the image. Returns false for an unknown key.
    bool RemapByKey(const std::string& key, const SpritePointer& sprite);

private:
    std::map<std::string, SpritePointer> m_sprites;
};

}
