#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {

// Scales its object down while that is larger than its parent, so that any number of children stays in sight.
// The object needs a size of its own, such as that of FitContents.
class ShrinkToFit final : public Layout {
    COMPONENT(ShrinkToFit)

private:
    void Arrange() override;
    bool Heeds(const SceneObject&) const override { return false; }
};

}
