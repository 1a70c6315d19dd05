/*
 * Combines two skins by adding the entries of one to the maps of the other, kind by kind. The
 * assets themselves are shared, not duplicated.
 */
#include "features/framework/content/FeatureSkin.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

namespace {

template <class Asset>
void Merge(FeatureSkin::Assets<Asset>& own, const FeatureSkin::Assets<Asset>& added, std::string_view type)
{
    // An emplace on a taken name changes nothing, so a clash only has to be logged.
    for (const auto& [name, asset] : added)
        if (!own.emplace(name, asset).second)
            TollgroveLogger::Error(Format("The skin has two things called {0} of the type {1}", name, type));
}

}

void FeatureSkin::AddFromAnotherSkin(const FeatureSkin& skin)
{
    Merge(sprites, skin.sprites, "Sprite");
    Merge(sounds, skin.sounds, "SoundClip");
    Merge(gameObjects, skin.gameObjects, "Template");
    Merge(animatorControllers, skin.animatorControllers, "Clip");
}

}
