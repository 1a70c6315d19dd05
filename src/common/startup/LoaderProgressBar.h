#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// The progress bar of the loader and the welcome overlay. Its width at creation is its full width.
class LoaderProgressBar final : public Component {
    COMPONENT(LoaderProgressBar)

public:
    void UpdateImmediate(float val); // 0 to 1
    void UpdateWithAnim(float val);  // grows by one unit per frame, and never shrinks
    float ValueToPercent(float value) const { return m_width * value; }
    void SetPercentText(float value);

    Event<> OnLoaderDone; // once

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<SceneObject> m_progressImage;
    Ref<ui::LabelBase> m_percentText;
    float m_width = 0;
    float m_curVal = 0;
    bool m_done = false;
};

}
