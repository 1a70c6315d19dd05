#pragma once

#include "features/framework/content/FeatureSkin.h"

namespace features::framework {

// Names the skin's sprites for the image or button of its object. Without a name, an image gets the skin's
// sprite that is called like the one it shows.
class FeatureDynamicImage final : public Component {
    COMPONENT(FeatureDynamicImage)

public:
    std::string spriteNameInAtlas;
    std::string spriteNameButtonHighlight;
    std::string spriteNameButtonPressed;
    std::string spriteNameButtonDisabled;
    bool setNativeSize = false;
};

// Puts the skin's sprites into the images and buttons below the root, hidden ones too. What the skin lacks
// stays as it is.
void PopulateDynamicImages(const Ref<SceneObject>& root, const FeatureSkinPointer& skin);

}
