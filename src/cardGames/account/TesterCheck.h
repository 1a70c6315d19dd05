#pragma once

#include "engine/scene/Component.h"

namespace cardGames {

// Asks the server at each sign-in whether the player is a tester, if the game was started with the testers'
// tools.
class TesterCheck final : public Component {
    COMPONENT(TesterCheck)

protected:
    void OnCreated() override;

private:
    void Ask();
};

}
