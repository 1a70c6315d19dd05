#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// The bar that fills while the game starts, on the first screen and on the one after it. It has its full
// width when it is made.
class LoaderProgressBar final : public Component {
    COMPONENT(LoaderProgressBar)

public:
    void UpdateImmediate(float val); // 0 to 1
    void UpdateWithAnim(float val);  // grows there by a unit a frame, and never shrinks
    float ValueToPercent(float value) const { return m_width * value; }
    void SetPercentText(float value);

    Event<> OnLoaderDone; // once

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<SceneObject> m_progress_image;
    Ref<ui::LabelBase> PercentText;
    float m_width = 0;
    float m_cur_val = 0;
    bool m_done = false;
};

}
