#pragma once

#include "engine/ui/Visual.h"

namespace engine::ui {

// Makes the draw orders below its object relative. Canvases and emitters there are sorted among
// themselves, and the whole is drawn at the object's position in the tree, such as inside a popup.
class SortingGroup final : public Visual {
    COMPONENT(SortingGroup)

public:
    void Surround(Surroundings& around) const override { around.beginsSortingGroup = true; }
};

}
