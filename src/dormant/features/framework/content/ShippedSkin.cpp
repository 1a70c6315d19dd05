/*
 * Builds a skin from the shipped files of one folder, with one pass for each kind of asset.
 */
#include "dormant/features/framework/content/ShippedSkin.h"

#include "engine/content/Assets.h"
#include "engine/ui/Theme.h"

namespace features::framework {

FeatureSkinPointer ShippedSkin(const std::string& folder)
{
    const auto skin = std::make_shared<FeatureSkin>();
    // Keys leave out the folder, but the lookup needs it: for "picker", a listed name is found as
    // "picker/" plus that name.
    const auto fill = [&folder](auto& assets, const std::string& kind, std::string_view ending, auto find) {
        for (const std::string& name : engine::content::ListAssets(kind + "/" + folder, ending))
            assets[name] = find(folder + "/" + name);
    };
    fill(skin->sprites, "art", ".svg", [](const std::string& name) { return ui::Theme::GetSprite(name); });
    fill(skin->gameObjects, "views", ".xml", Template::Find);
    fill(skin->sounds, "sounds", ".ogg", engine::sound::SoundClip::Find);
    return skin;
}

}
