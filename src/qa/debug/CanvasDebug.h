#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {
class Canvas;
class LabelBase;
}

namespace qa {

// Shows the draw order of the canvas that it lies on.
class CanvasDebug final : public Component {
    COMPONENT(CanvasDebug)

public:
    // Labels each canvas in sight that has an order of its own. A second call removes the labels.
    static void ToggleAll();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Ref<ui::Canvas> m_canvas;
    Ref<ui::LabelBase> m_text;
};

}
