#pragma once

#include "engine/scene/Component.h"

namespace common {

// A component on the art of a wearable item that names its parts: one for the shop, and those for avatars, of
// which each item has some.
class ItemView final : public Component {
    COMPONENT(ItemView)

public:
    Ref<SceneObject> shopImage;
    Ref<SceneObject> mainImage;
    Ref<SceneObject> mainImageMale;
    Ref<SceneObject> mainImageFemale;
};

}
