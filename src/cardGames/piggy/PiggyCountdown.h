#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

namespace cardGames {

// Counts down to the end of the piggy bank's state. With onlyNearEnd="true", the text stays hidden until it
// is time to remind the player.
class PiggyCountdown final : public Component {
    COMPONENT(PiggyCountdown)

public:
    void Update(); // to the present bank

private:
    Routine Run(double untilReminder, TimeSpan left);

    Ref<SceneObject> m_holder;
    Ref<ui::LabelBase> m_text;
    bool m_onlyNearEnd = false;
    Routine m_run;
};

}
