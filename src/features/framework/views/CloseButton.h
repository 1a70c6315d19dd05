#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace features::framework {

// Marks the button that closes a popup, for the code that has opened the popup.
class CloseButton final : public Component {
    COMPONENT(CloseButton)

public:
    Event<>& OnClick() const { return Need<ui::Button>("")->OnClick; }
};

}
