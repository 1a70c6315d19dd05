#pragma once

#include "engine/scene/Component.h"

namespace foundation {

// Marks a button that the back key presses before it leaves the screen, such as the one that collects a prize
// or closes a tip. If that doesn't help, because the server gives no answer, the next press leaves.
class BackKeyButton final : public Component {
    COMPONENT(BackKeyButton)

public:
    // Presses the button in front, among those below the object that can be used now. Returns false if there
    // is none.
    static bool Press(const SceneObject& screen);

protected:
    void OnEnabled() override { m_wasPressed = false; }

private:
    bool m_wasPressed = false; // since it has appeared
};

}
