#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {

class Button;

// Lets Enter press a button whenever the pointer could press it.
//
//     <EnterKey button="Collect"/>
class EnterKey final : public Component {
    COMPONENT(EnterKey)

public:
    // For other keys.
    static void PressIfInReach(const Ref<Button>& button);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Press() { PressIfInReach(m_button); }

    Ref<Button> m_button;
};

}
