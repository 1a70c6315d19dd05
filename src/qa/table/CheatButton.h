#pragma once

namespace qa {

// Opens the cheats of the game at the table.
class CheatButton final : public Component {
    COMPONENT(CheatButton)

public:
    void ShowCheats();
};

}
