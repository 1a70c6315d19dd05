#pragma once

#include "engine/ui/LabelBase.h"
#include "rummy/models/RummyGameState.h"
#include "rummy/models/RummyPlayer.h"

namespace qa {

// Shows a tester the state of the Rummy 51 table as it changes.
class Rummy51DebugController final : public Component {
    COMPONENT(Rummy51DebugController)

public:
    void ShowHideDebug();

private:
    void ShowCount(int count);
    void ShowState(RummyGameState state);
    void ShowPlayer(const RummyPlayer& player);

    Ref<SceneObject> m_textHolder;
    Ref<ui::LabelBase> m_oppoNumCards;
    Ref<ui::LabelBase> m_currentGameState;
    Ref<ui::LabelBase> m_playerState;
};

}
