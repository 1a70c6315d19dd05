#pragma once

namespace common {

// Marks a clickable control. The game does not change the cursor's shape for it.
class CursorOverView final : public Component {
    COMPONENT(CursorOverView)

public:
    bool isActiveExternal = true; // The control's owner clears it while a click does nothing.
};

}
