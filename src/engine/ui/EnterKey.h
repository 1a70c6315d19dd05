#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {

class Button;

// Lets Enter press a button whenever the pointer could press it. Like a click, the press has to mean what the
// player saw (Hand).
//
//     <EnterKey button="Collect"/>
class EnterKey final : public Component {
    COMPONENT(EnterKey)

public:
    // For other keys.
    static void PressIfInReach(const Ref<Button>& button);

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Press();

    Ref<Button> m_button;
    bool m_isInReach = false;
    double m_inReachSince = 0;
    uint64_t m_seenChanges = 0;
};

}
