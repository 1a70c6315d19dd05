#pragma once

#include "engine/scene/Component.h"

namespace common::views {

// Stands on the picture of something to wear and names its parts: one for the shop and those for
// avatars, of which each item has some.
class ItemView final : public engine::Component {
    COMPONENT(ItemView)

public:
    engine::Ref<engine::SceneObject> shopImage;
    engine::Ref<engine::SceneObject> mainImage;
    engine::Ref<engine::SceneObject> mainImageMale;
    engine::Ref<engine::SceneObject> mainImageFemale;
};

}
