#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {

// Gives its object the size that its label, image or group asks for: lists that scroll, bubbles.
class FitContents final : public Layout {
    COMPONENT(FitContents)

public:
    void SetAxes(bool width, bool height);

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override { return &object == Object(); }

    bool m_width = false;
    bool m_height = false;
};

}
