#pragma once

namespace qa {

// Opens the cheats of the game at the table. It is of no use in the lobby.
class CheatButton final : public Component {
    COMPONENT(CheatButton)

public:
    void ShowCheats();

protected:
    void OnEnabled() override;
};

}
