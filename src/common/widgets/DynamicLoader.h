#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace common {

// A progress bar that slides in from the left and moves slowly towards the loaded fraction.
class DynamicLoader final : public Component {
    COMPONENT(DynamicLoader)

public:
    // The value ranges from 0 to 1. UpdateWithAnim never moves the bar back.
    void UpdateImmediate(float val);
    void UpdateWithAnim(float val);
    float ValToPos(float val) const { return m_width * val - m_width; }

    Event<> OnLoaderDone; // once

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<SceneObject> m_progressImage;
    float m_width = 0;
    float m_curVal = 0;
    bool m_done = false;
};

}
