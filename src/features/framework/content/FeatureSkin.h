#pragma once

#include "engine/motion/Clip.h"
#include "engine/sound/SoundClip.h"

#include <map>
#include <memory>
#include <string>

namespace features::framework {

// The downloaded art of a feature's screen, by name. Each plan of a feature can bring another skin.
struct FeatureSkin {
    template <class Asset>
    using Assets = std::map<std::string, std::shared_ptr<Asset>, std::less<>>;

    Assets<engine::render::Sprite> sprites;
    Assets<const engine::sound::SoundClip> sounds;
    Assets<const Template> gameObjects;
    Assets<const motion::Clip> animatorControllers;

    // Adds what another skin has. Of two assets with one name, this skin's own stays.
    void AddFromAnotherSkin(const FeatureSkin& skin);
};

using FeatureSkinPointer = std::shared_ptr<const FeatureSkin>;

}
