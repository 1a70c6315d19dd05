#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Shows the newest lines of the client log in the game, while its panel is open.
class LogConsole final : public Component {
    COMPONENT(LogConsole)

public:
    void Toggle();

private:
    Routine Follow();

    Ref<SceneObject> m_panel;
    Ref<ui::LabelBase> m_lines;
    Routine m_following;
};

}
