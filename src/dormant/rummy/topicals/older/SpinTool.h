#pragma once

#include "engine/scene/Component.h"

namespace rummy {

// A wheel of five chests. The server has chosen the one on which it stops.
class SpinTool final : public Component {
    COMPONENT(SpinTool)

public:
    // The player starts the wheel, or it starts by itself after a while.
    void Init(int lootBoxId, std::function<void()> onSpinDone);
    void OnClick();

private:
    static int ResultAdjuster(int lootBoxId); // the chest's place on the wheel, from 0
    Routine StartByItself();
    Routine Spin();

    int m_lootBoxId = 0;
    std::function<void()> m_onSpinDone;
    bool m_isSpinAvailable = false;
    Routine m_start;
    Routine m_spin;

    Ref<SceneObject> m_innerWheel;
    Ref<ui::Button> m_spinButton;
};

}
