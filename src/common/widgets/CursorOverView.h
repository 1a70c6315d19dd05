#pragma once

namespace common {

// Marks a control that invites a click. The game never changes the shape of the pointer for it.
class CursorOverView final : public Component {
    COMPONENT(CursorOverView)

public:
    bool IsActiveExternal = true; // The control's owner clears it while a click does nothing.
};

}
