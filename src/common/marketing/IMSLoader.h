#pragma once

#include "engine/scene/Component.h"

namespace common {

// Takes the place of a marketing offer's content while that is downloading, and says so if it doesn't come.
class IMSLoader final : public Component {
    COMPONENT(IMSLoader)

public:
    // Tells the player, and returns the button that closes the offer.
    const Ref<ui::Button>& ShowMissing();

private:
    Ref<SceneObject> m_loading;
    Ref<SceneObject> m_missing;
    Ref<ui::Button> m_closeButton;
};

}
