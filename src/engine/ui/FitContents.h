#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {

// Resizes its object to the preferred size of its label, image or group. Scrolling lists and bubbles use it.
class FitContents final : public Layout {
    COMPONENT(FitContents)

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override { return &object == Object(); }

    bool m_width = false;
    bool m_height = false;
};

}
